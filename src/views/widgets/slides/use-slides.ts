import { useEffect, useEffectEvent, useMemo } from 'react'
import type { OnboardingSlide, SteppedOnBoardingView } from '#contracts/home'
import { inOrder } from '#shared'
import type { ViewProps } from '../../display/view-props.ts'
import { useBackCapture } from '../home/back-capture.ts'
import { useCarousel } from './use-carousel.ts'

/** The slides of an introduction in a carousel. It tells the flow of each, and goes back when the flow asks for it. */
export function useSlides(
  { introList, back, event }: ViewProps<SteppedOnBoardingView>,
  onSlide?: (slide: OnboardingSlide | undefined, place: number) => void,
) {
  const slides = useMemo(() => inOrder(introList), [introList])
  const { carousel, current, isStanding, move } = useCarousel(place => {
    event('slide', slides[place]?.id ?? '')
    onSlide?.(slides[place], place)
  })
  const goBack = () => move(current - 1)
  // From the first slide, Back leads out of the app.
  useBackCapture(current > 0 ? goBack : undefined, { isPage: true })
  const goBackOnRequest = useEffectEvent(goBack)
  useEffect(() => {
    if (back) goBackOnRequest()
  }, [back])
  return { slides, carousel, current, isLast: current === slides.length - 1, isStanding, move }
}
