import { use, useEffect, useEffectEvent } from 'react'
import { sharedComputerContext } from '../phone/shared-computer-context.ts'

/** The home screens that start journeys by such buttons. Those in the tabs of a store don't. */
let starters = 0

export const startsJourneys = () => starters > 0

/** Lets every button and link on the page start a journey by naming it in "data-journeyid", whichever view drew it. */
export function useJourneyButtons(start: (journeyId: string) => void): void {
  const onStart = useEffectEvent(start)
  const isInStore = use(sharedComputerContext)
  useEffect(() => {
    if (isInStore) return
    const onClick = (press: MouseEvent) => {
      const button = (press.target as Element).closest('button, [role=link]')
      const journeyId = button?.getAttribute('data-journeyid')
      if (!journeyId) return
      press.preventDefault()
      onStart(journeyId)
    }
    document.addEventListener('click', onClick)
    starters++
    return () => {
      document.removeEventListener('click', onClick)
      starters--
    }
  }, [isInStore])
}
