/** What a flow and a view say to each other: one of these per view, under the view's name. */
export interface ViewContract {
  /** What the view draws: plain data. Views read texts; flows may write captions in their place (see `Sent`). */
  input: object
  /** The answer that ends the view. */
  result: unknown
  /** What the view reports while it is open, by event name. */
  events: object
}

declare const contract: unique symbol

/** The catalogue's entry of a view. Flows open views by token; the display finds the component by name. */
export interface ViewToken<C extends ViewContract = ViewContract> {
  /** Never set: carries the contract from the catalogue to whoever opens the view. */
  readonly [contract]?: C
}

/** A caption on its way to the display: a key that becomes a text when the view tree is sent. */
export interface TranslateableString {
  readonly __tidewellTranslateable: true
  readonly __tidewellOriginalString: string
  toString(): string
  toJSON(): string
}

/** What a display would get as something else, or not at all. */
type NotPlain = Date | Map<unknown, unknown> | Set<unknown> | ((...data: never[]) => unknown) | bigint | symbol

/** A view's input as flows write it: wherever the view reads a text, a caption will do. What can't travel is an error. */
export type Sent<T> = T extends NotPlain
  ? never
  : T extends string
    ? T | TranslateableString
    : T extends number | boolean | null | undefined | TranslateableString
      ? T
      : T extends readonly (infer Item)[]
        ? readonly Sent<Item>[]
        : T extends object
          ? { [K in keyof T]: Sent<T[K]> }
          : T
