import { useState } from 'react'
import type { PopUpView } from '#contracts/prompts'
import type { ViewProps } from '../../display/view-props.ts'
import { PopUp } from '../../prompts/pop-up.tsx'

/** A card over the page that closes as soon as one of its actions is chosen. */
export function OrvalitePopUp({ event, ...props }: ViewProps<PopUpView>) {
  const [isOpen, setOpen] = useState(true)
  const closeAndTell: typeof event = (...told) => {
    setOpen(false)
    event(...told)
  }
  return isOpen && <PopUp {...props} event={closeAndTell} />
}
