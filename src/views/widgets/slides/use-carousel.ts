import { useTheme } from '@mui/material/styles'
import useEmblaCarousel from 'embla-carousel-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'

/** By then the carousel is on its way. */
const slideDelay = 5

/** How long a slide takes to stand still and be read at all, in milliseconds. */
const standingTime = 500

/**
 * A carousel around a row of slides. It tells of each slide that comes into sight, by its place. One that was asked for by a press
 * gets the focus.
 */
export function useCarousel(onSlide: (index: number) => void) {
  const { direction } = useTheme()
  const breakpoints = { '(prefers-reduced-motion: reduce)': { duration: 0 } }
  const [carousel, api] = useEmblaCarousel({ direction, breakpoints })
  const [current, setCurrent] = useState(0)
  const [standing, setStanding] = useState(0)
  useEffect(() => {
    const timer = setTimeout(setStanding, standingTime, current)
    return () => clearTimeout(timer)
  }, [current])
  const asked = useRef<number>(undefined)
  const move = (index: number) => {
    asked.current = index
    api?.scrollTo(index)
  }
  useEffect(() => {
    const slide = asked.current === current && api?.slideNodes()[current]
    asked.current = undefined
    if (!slide) return
    slide.tabIndex = -1
    slide.focus({ preventScroll: true })
  }, [api, current])
  const show = useEffectEvent((index: number) => {
    setCurrent(index)
    onSlide(index)
  })
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>
    const onSelect = () => {
      clearTimeout(timer)
      timer = setTimeout(() => show(api?.selectedScrollSnap() ?? 0), slideDelay)
    }
    api?.on('select', onSelect)
    return () => {
      clearTimeout(timer)
      api?.off('select', onSelect)
    }
  }, [api])
  return { carousel, current, isStanding: current === standing, move }
}
