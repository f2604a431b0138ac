import { Button } from '@mui/material'
import { useEffect, useEffectEvent, useMemo } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { OnboardingSlide, SteppedOnBoardingView } from '#contracts'
import { IntroAction, OnboardingButton } from '#shared'
import type { ViewProps } from '../../view-props.ts'
import { Icon } from '../../widgets/icon.tsx'
import { Markup, type MarkupLink } from '../../widgets/markup.tsx'
import { useCarousel } from '../../widgets/use-carousel.ts'
import { MirelliteOnboardingSlides } from './onboarding-slides.tsx'

type SteppedOnBoardingProps = ViewProps<SteppedOnBoardingView> & {
  /** Another flavour's slides. */
  Slides?: typeof MirelliteOnboardingSlides
  /** Another flavour's looks, by rule name. */
  classes?: { finish?: string }
}

/** The introduction of the app: slides to page through, and a way on from the last one. */
export function MirelliteSteppedOnBoarding(props: SteppedOnBoardingProps) {
  const { introList, strings, icons = {}, back, done, event, Slides = MirelliteOnboardingSlides } = props
  const { classes, cx } = useStyles(undefined, { props })
  const slides = useMemo(() => inOrder(introList), [introList])
  const reportPage = (page: number) => event('pageSlide', { id: slides[page]?.id, page })
  const { carousel, current, move } = useCarousel(page => {
    event('slide', slides[page]?.id ?? '')
    reportPage(page)
  })
  const isLast = current === slides.length - 1

  const reportFirst = useEffectEvent(() => reportPage(0))
  useEffect(() => {
    reportFirst()
    // What most likely comes next loads while the customer reads.
    void import('./permission-request.tsx')
  }, [])

  const goBackOnRequest = useEffectEvent(() => move(current - 1))
  useEffect(() => {
    if (back) goBackOnRequest()
  }, [back])

  const goBack = () => {
    event('onboardingUserInteraction', { buttonId: OnboardingButton.Previous })
    move(current - 1)
  }
  const goOn = () => {
    move(current + 1)
    event('onboardingUserInteraction', { buttonId: OnboardingButton.Next })
  }
  const finish = () => {
    event('onboardingUserInteraction', { buttonId: OnboardingButton.Finish })
    done({ action: IntroAction.Continue })
  }
  const openLink = ({ text, target }: MarkupLink) => {
    event('onboardingLinkInteraction', { link: text })
    event('openLink', target)
  }
  return (
    <main className={classes.container}>
      <div ref={carousel} className={classes.carousel}>
        <Slides slides={slides} current={current} />
      </div>
      <div className={classes.buttons}>
        {current > 0 && (
          <Button onClick={goBack} startIcon={<Icon icon={icons.prevArrow} />}>
            {strings.on_boarding_prev_arrow}
          </Button>
        )}
        {isLast ? (
          <Button className={cx(classes.onward, classes.finish)} variant="outlined" onClick={finish}>
            {strings.button_caption}
          </Button>
        ) : (
          <Button className={classes.onward} onClick={goOn} endIcon={<Icon icon={icons.nextArrow} />}>
            {strings.on_boarding_next_arrow}
          </Button>
        )}
      </div>
      <div className={classes.dots} aria-hidden>
        {slides.map((slide, index) => (
          <button
            key={slide.id ?? slide.title}
            type="button"
            tabIndex={-1}
            className={cx(classes.dot, index === current && classes.currentDot)}
            onClick={() => move(index)}
          />
        ))}
      </div>
      <Markup
        component="p"
        variant="body2"
        className={cx(classes.terms, !isLast && classes.hidden)}
        html={strings.terms_and_conditions}
        onLink={openLink}
      />
    </main>
  )
}

function inOrder(slides: OnboardingSlide[]): OnboardingSlide[] {
  return [...slides].sort((one, other) => (one.order ?? 0) - (other.order ?? 0))
}

const useStyles = makeStyles({ name: 'SteppedOnBoarding' })(({ palette, spacing, transitions }) => ({
  container: {
    position: 'absolute',
    inset: 0,
    display: 'flex',
    flexDirection: 'column',
    overflowY: 'auto',
    background: palette.background.paper,
  },
  carousel: { flex: 1, display: 'flex', overflow: 'hidden', minHeight: 'min-content' },
  buttons: {
    display: 'flex',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    width: '100%',
    maxWidth: 560,
    margin: '0 auto',
    padding: spacing(1, 2),
  },
  onward: { marginInlineStart: 'auto' },
  finish: {},
  dots: { display: 'flex', justifyContent: 'center' },
  /** The dot itself is small, the area that can be pressed is not. */
  dot: {
    padding: spacing(2, 0.75),
    border: 0,
    background: 'none',
    cursor: 'pointer',
    '&::before': {
      content: "''",
      display: 'block',
      width: 8,
      height: 8,
      borderRadius: 4,
      background: palette.primary.main,
      opacity: 0.25,
      transition: transitions.create(['width', 'opacity']),
    },
  },
  currentDot: { '&::before': { width: 24, opacity: 1 } },
  terms: {
    maxWidth: 560,
    margin: '0 auto',
    padding: spacing(0, 3, 3),
    color: palette.text.secondary,
    textAlign: 'center',
    '& a': { color: palette.primary.main },
  },
  hidden: { visibility: 'hidden' },
}))
