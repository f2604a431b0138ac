import type { ReactNode } from 'react'
import type { PhoneState, SharedState } from '../../phone/phone-state.ts'

export interface ControlProps {
  phone: PhoneState
  state: SharedState
}

/** Controls that belong together. A file in `groups/` exports them as `group`. */
export interface ControlGroup {
  name: string
  /** Groups with lower numbers come first. */
  place: number
  /** Whether phones have these in their own settings, too. */
  isSetting?: boolean
  /** Opens with a press on its name, so that the usual groups stay in sight. */
  isRare?: boolean
  Content(props: ControlProps): ReactNode
}
