import { useEffect, useEffectEvent } from 'react'

/** Lets every button and link on the page start a journey by naming it in "data-journeyid", whichever view drew it. */
export function useJourneyButtons(start: (journeyId: string) => void): void {
  const onStart = useEffectEvent(start)
  useEffect(() => {
    const onClick = (press: MouseEvent) => {
      const button = (press.target as Element).closest('button, [role=link]')
      const journeyId = button?.getAttribute('data-journeyid')
      if (!journeyId) return
      press.preventDefault()
      onStart(journeyId)
    }
    document.addEventListener('click', onClick)
    return () => document.removeEventListener('click', onClick)
  }, [])
}
