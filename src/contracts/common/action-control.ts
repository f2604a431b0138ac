import type { ActionControlKind, ActionState, ToggleValue } from '#shared'
import type { IconDescriptor } from './icon.ts'

/** Something that the customer can do or set, as flows describe it to many views. */
export interface ActionControl {
  /** What the view reports when the control is used. */
  id: string
  /** How it is drawn: as a button, a switch, a list to choose from. */
  type?: ActionControlKind | undefined
  state?: ActionState | undefined
  strings?: { caption?: string | undefined; description?: string | undefined } | undefined
  icon?: IconDescriptor | undefined
  /** Where a switch stands. */
  toggleState?: ToggleValue | undefined
  /** What a list offers, and which of it holds. */
  values?: { id: string; caption: string }[] | undefined
  selectedValue?: string | undefined
}
