/** The arguments that carry the data of an event: none are needed where the type allows for nothing. */
export type Payload<Data> = undefined extends Data ? [data?: Data] : [data: Data]
