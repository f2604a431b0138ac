import { useTheme } from '@mui/material/styles'
import useEmblaCarousel from 'embla-carousel-react'
import { useEffect, useEffectEvent, useState } from 'react'

/** By then the carousel is on its way. */
const slideDelay = 5

/** A carousel around a row of slides. It tells of each slide that comes into sight, by its place. */
export function useCarousel(onSlide: (index: number) => void) {
  const { direction } = useTheme()
  const breakpoints = { '(prefers-reduced-motion: reduce)': { duration: 0 } }
  const [carousel, api] = useEmblaCarousel({ direction, breakpoints })
  const [current, setCurrent] = useState(0)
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
  return { carousel, current, move: (index: number) => api?.scrollTo(index) }
}
