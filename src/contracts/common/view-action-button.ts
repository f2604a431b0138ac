import type { ActionState } from '#shared'

/** A button as flows describe it to many views. */
export interface ViewActionButton {
  /** What the view reports when the button is pressed. */
  id: string
  state?: ActionState | undefined
  strings: { caption: string }
}
