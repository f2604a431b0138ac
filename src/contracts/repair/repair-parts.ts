/** What the repair of a phone costs, part by part. Texts may hold markup. */
export interface RepairPartsView {
  input: {
    parts: RepairPart[]
    /** Stands right before a discount price. */
    currency: string
    /** The ways on. */
    actions?: { id: string; caption?: string | undefined; buttonProps?: object | undefined }[] | undefined
    /** Its links may carry an action, too, as the attribute "actionid". */
    description?: string | undefined
    deviceFriendlyName?: string | undefined
  }
  result: undefined
  events: { action: { actionId: string } }
}

export interface RepairPart {
  name: string
  description: string
  additionalDescription?: string | undefined
  imageUrl?: string | undefined
  formattedPrice?: string | undefined
  /** 0 where there is none. */
  discountPrice?: number | undefined
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    RepairParts: RepairPartsView
  }
}
