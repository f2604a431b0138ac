import { useEffect, useEffectEvent } from 'react'
import { printEvents } from '../../widgets/phone/print-events.ts'
import type { StoreProps } from './store-screen.ts'

/** Keeps the palette in use while another one is on for the printer. */
const storageKey = 'chosenPaletteId'

/** Asks for the palette that suits paper while a report is printed, and for the clerk's own after that. */
export function usePaletteForPrinting({ colorPalettes = [], colorPalletteIdForPrinting, event }: StoreProps): void {
  const onStart = useEffectEvent(() => {
    const current = colorPalettes.find(each => each.current)
    if (current) localStorage.setItem(storageKey, current.id)
    event('changeColorPalette', { paletteId: colorPalletteIdForPrinting ?? '' })
  })
  const onFinish = useEffectEvent(() => {
    const paletteId = localStorage.getItem(storageKey)
    if (paletteId) event('changeColorPalette', { paletteId })
  })
  useEffect(() => {
    const started = () => onStart()
    const finished = () => onFinish()
    printEvents.printStarted(started).printFinished(finished)
    return () => void printEvents.offPrintStarted(started).offPrintFinished(finished)
  }, [])
}
