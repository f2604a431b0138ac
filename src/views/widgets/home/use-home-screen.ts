import { useState } from 'react'
import type { MobileDockyraView, OverflowMenu, OverflowMenuLink } from '#contracts/home'
import type { ViewProps } from '../../display/view-props.ts'
import { useScrollReset } from '../layout/scroll-reset.ts'
import { useBackCapture } from './back-capture.ts'

/**
 * What every home screen does, whatever it looks like: it opens and closes its menu, starts what the menu's links name,
 * hears the phone's back action, and begins each journey at the top.
 */
export function useHomeScreen({ children, event }: ViewProps<MobileDockyraView>, menu: OverflowMenu | undefined) {
  const [isOpen, setOpen] = useState(false)
  const isMenuOpen = isOpen && menu !== undefined
  const toggleMenu = () => {
    setOpen(!isMenuOpen)
    event('overflowMenuState', { open: !isMenuOpen })
  }
  useBackCapture(() => (isMenuOpen ? toggleMenu() : event('back')))
  useScrollReset(children)

  const chooseLink = ({ id, journeyId, actionData }: OverflowMenuLink) => {
    if (journeyId) event('journeySelected', { journeyId })
    else event('linkSelected', { id, actionData })
  }
  return { isMenuOpen, toggleMenu, chooseLink }
}
