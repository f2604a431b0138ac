/*
 * Wraps the onboarding of another flavour and changes it through props alone: captions with arrows
 * in their text, an empty icon set, a slide component of its own and a filtered event callback.
 */
import type { ComponentProps } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { SteppedOnBoardingView } from '#contracts/home'
import type { ViewProps } from '../../display/view-props.ts'
import { MirelliteOnboardingSlides } from '../mirellite/onboarding-slides.tsx'
import { MirelliteSteppedOnBoarding } from '../mirellite/stepped-on-boarding.tsx'

/** The introduction with plain arrows on its buttons. It reports slides by their ids alone. */
export function OstreviteSteppedOnBoarding({ event, strings, ...props }: ViewProps<SteppedOnBoardingView>) {
  const { classes } = useStyles()
  // Holds back pageSlide and forwards every other event with its arguments unchanged.
  const report: typeof event = (name, ...data) => {
    if (name !== 'pageSlide') event(name, ...data)
  }
  // A caption of "Next" becomes "Next >". The arrow is part of the string, so it needs no icon.
  const captions = {
    ...strings,
    on_boarding_prev_arrow: `< ${strings.on_boarding_prev_arrow}`,
    on_boarding_next_arrow: `${strings.on_boarding_next_arrow} >`,
  }
  // The overrides follow the spread so that they win over props of the same name, such as the
  // host's icons.
  return (
    <MirelliteSteppedOnBoarding
      {...props}
      strings={captions}
      icons={{}}
      event={report}
      Slides={OstreviteOnboardingSlides}
      classes={{ finish: classes.finish }}
    />
  )
}

/**
 * Stands at module level to keep the same identity on each render; defined inside the component
 * above, it would remount the slides every time. Any classes or isEager from the caller are
 * replaced, not merged.
 */
function OstreviteOnboardingSlides(props: ComponentProps<typeof MirelliteOnboardingSlides>) {
  const { classes } = useStyles()
  return <MirelliteOnboardingSlides {...props} isEager classes={{ slide: classes.slide, text: classes.text }} />
}

const useStyles = makeStyles({ name: 'OstreviteSteppedOnBoarding' })(({ palette, spacing }) => ({
  slide: { paddingInline: spacing(1) },
  text: { '& span, & .orange, & .green, & .blue': { color: palette.primary.main } },
  finish: { borderStyle: 'solid' },
}))
