import { useEffect, useEffectEvent, useState } from 'react'
import type { MobileDockyraView, OverflowMenu, OverflowMenuLink } from '#contracts/home'
import type { ViewProps } from '../../display/view-props.ts'
import { useBackCapture, useClosedByBack } from './back-capture.ts'
import { useJourneyButtons } from './journey-buttons.ts'
import { useRefreshOnReturn } from './use-refresh-on-return.ts'

/**
 * What every home screen does, whatever it looks like: it opens and closes its menu, starts what the menu's links and
 * any buttons on the page name, and hears the phone's back action and that the customer is back in the app.
 */
export function useHomeScreen({ event }: Pick<ViewProps<MobileDockyraView>, 'event'>, menu: OverflowMenu | undefined) {
  const [isOpen, setOpen] = useState(false)
  const toggleMenu = () => {
    setOpen(!isOpen)
    event('overflowMenuState', { open: !isOpen })
  }
  useBackCapture(() => event('back'))
  useJourneyButtons(journeyId => event('journeySelected', { journeyId }))
  useRefreshOnReturn(() => event('refresh'))
  useClosedByBack(isOpen ? toggleMenu : undefined)

  // Whoever takes the menu away also closes it: it must not be open when it comes back. Some looks keep its button all the same.
  const isGone = menu === undefined || menu.show === false
  const closeMenu = useEffectEvent(() => {
    if (isOpen) toggleMenu()
  })
  useEffect(() => {
    if (isGone) closeMenu()
  }, [isGone])

  const chooseLink = ({ id, journeyId, actionData }: OverflowMenuLink) => {
    if (journeyId) event('journeySelected', { journeyId })
    else event('linkSelected', { id, actionData })
  }
  return { isMenuOpen: isOpen && menu !== undefined, toggleMenu, chooseLink }
}
