/*
 * Shows slides side by side in a window one slide wide, with dots and arrows to move between them
 * and a button to go on below the last. useSlides holds the position: arrows and dots call its
 * move, and the drawing follows current and isLast. Skipping a slide and the button at the end
 * finish in the same way, with the continue action, while the close button reports closeClicked
 * instead.
 */
import { Button, IconButton } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { OnboardingSlide, SteppedOnBoardingView } from '#contracts/home'
import { IntroAction } from '#shared'
import type { ViewProps } from '../../display/view-props.ts'
import { ActionButton } from '../../widgets/buttons/action-button.tsx'
import { CloseButton } from '../../widgets/buttons/close-button.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { slideIcon } from '../../widgets/icons/slide-icon.ts'
import { useArrival } from '../../widgets/layout/use-arrival.ts'
import { SlideDots } from '../../widgets/slides/slide-dots.tsx'
import { useSlides } from '../../widgets/slides/use-slides.ts'
import { Markup } from '../../widgets/text/markup.tsx'
import { Terms } from './terms.tsx'

type SteppedOnBoardingProps = ViewProps<SteppedOnBoardingView>

/** Introduces the app or a journey, one slide at a time. The last slide leads on. */
export function SteppedOnBoarding(props: SteppedOnBoardingProps) {
  const { banners = [], strings, icons = {}, done } = props
  const { classes, cx } = useStyles()
  // From here on the slides of the hook count, not props.introList: they are put in order, and
  // current is an index into them. The carousel ref has to stay on the element around the row of
  // slides.
  const { slides, carousel, current, isLast, move } = useSlides(props)
  const goOn = () => done({ action: IntroAction.Continue })
  const { prevArrow, nextArrow } = icons
  // Arrows come in pairs. With one icon missing neither is drawn, and the dots are left to move
  // by.
  const hasArrows = prevArrow !== undefined && nextArrow !== undefined
  // At either end the arrow without a target is made invisible and not removed, so the carousel
  // keeps its width and the slides do not jump. In the same way the navigation keeps its height
  // when the dots go on the last slide. The close button appears for showCloseButton, and also
  // when the input brings a button.
  return (
    <div ref={useArrival()} className={classes.container}>
      {(props.showCloseButton || props.button) && (
        <CloseButton className={classes.close} onClick={() => done({ closeClicked: true })} />
      )}
      <div className={classes.row}>
        {hasArrows && (
          <IconButton
            className={cx(classes.arrow, current === 0 && classes.hidden)}
            aria-label={strings.on_boarding_prev_arrow}
            onClick={() => move(current - 1)}
          >
            <Icon icon={prevArrow} />
          </IconButton>
        )}
        <div ref={carousel} className={classes.carousel}>
          <div className={classes.slides}>
            {slides.map((slide, index) => (
              <Slide
                key={slide.id ?? slide.title}
                slide={slide}
                index={index}
                isShown={index === current}
                banner={banners.find(({ stepNumber }) => stepNumber === slide.order)}
                onSkip={goOn}
              />
            ))}
          </div>
        </div>
        {hasArrows && (
          <IconButton
            className={cx(classes.arrow, isLast && classes.hidden)}
            aria-label={strings.on_boarding_next_arrow}
            onClick={() => move(current + 1)}
          >
            <Icon icon={nextArrow} />
          </IconButton>
        )}
      </div>
      <div className={classes.navigation}>
        {(!isLast || props.forceShowNavigation) && (
          <SlideDots count={slides.length} current={current} onSelect={move} classes={classes} />
        )}
      </div>
      {isLast && (
        <div className={classes.onward}>
          <Terms {...props} className={classes.terms} />
          <Button fullWidth variant="contained" onClick={goOn}>
            <Markup html={strings.button_caption} />
          </Button>
        </div>
      )}
    </div>
  )
}

interface SlideProps {
  slide: OnboardingSlide
  index: number
  isShown: boolean
  /**
   * Found by the slide's order and not by its index, so a banner stays with its slide when others
   * are added or left out. If several fit, the first is taken.
   */
  banner: NonNullable<SteppedOnBoardingProps['banners']>[number] | undefined
  onSkip(): void
}

function Slide({ slide, index, isShown, banner, onSkip }: SlideProps) {
  const { classes, cx } = useStyles()
  const icon = slideIcon(slide)
  // Slides out of sight stay in the document, and inert keeps focus and clicks away from them.
  // Without it the tab key would reach their titles and descriptions, which can take the focus.
  // The texts of the slide shown can be reached by keyboard, one after the other.
  return (
    <div className={classes.slide} inert={!isShown}>
      <ActionButton button={slide.skipButton} id={`id-${index}`} className={classes.skip} onPress={onSkip} />
      {icon && (
        <div className={classes.picture}>
          <Icon icon={icon} materialProps={{ color: 'primary', fontSize: 'inherit' }} />
        </div>
      )}
      <Markup component="h2" variant="h1" className={classes.title} html={slide.title} tabIndex={0} />
      <Markup component="p" variant="subtitle1" className={classes.description} html={slide.description} tabIndex={0} />
      {banner && (
        <div className={cx(classes.banner, banner.background && classes.bannerBackground)}>
          <Icon icon={banner.icon} />
          {banner.html}
        </div>
      )}
    </div>
  )
}

/**
 * A slide is as wide as the carousel and may not shrink, so its neighbours lie outside and are cut
 * off. The row's minHeight of 0 lets a tall slide scroll in itself and not push the button off the
 * page. Some numbers belong together: the arrow's 12vh repeats the slide's top padding, the fading
 * 24px at the bottom match its bottom padding, so the end of the text can be scrolled clear of it,
 * and a dot's 44 less twice 16 leaves 12 for its mark.
 */
const useStyles = makeStyles({ name: 'SteppedOnBoarding' })(({ palette, spacing, alpha }) => ({
  container: {
    position: 'absolute',
    inset: 0,
    display: 'flex',
    flexDirection: 'column',
    background: palette.background.default,
    textAlign: 'center',
  },
  close: { alignSelf: 'flex-end', margin: spacing(1) },
  row: {
    display: 'flex',
    flex: 1,
    width: '100%',
    maxWidth: 900,
    minHeight: 0,
    margin: '0 auto',
  },
  /** Beside the picture of every slide. */
  arrow: { alignSelf: 'flex-start', marginTop: 'calc(12vh + 78px)', color: palette.primary.main },
  hidden: { visibility: 'hidden' },
  carousel: {
    flex: 1,
    alignSelf: 'stretch',
    display: 'flex',
    overflow: 'hidden',
    '&:only-child': { marginInline: spacing(1.5) },
  },
  slides: { display: 'flex', width: '100%' },
  slide: {
    position: 'relative',
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    flex: '0 0 100%',
    gap: spacing(2),
    minWidth: 0,
    padding: '12vh 8px 24px',
    overflowY: 'auto',
    maskImage: 'linear-gradient(#000 calc(100% - 24px), transparent)',
  },
  skip: { position: 'absolute', top: 0, insetInlineEnd: 0 },
  picture: {
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'center',
    flexShrink: 0,
    width: '100%',
    height: '25%',
    minHeight: 200,
    fontSize: 96,
    '& img': { maxWidth: '100%', height: '100%', objectFit: 'contain' },
  },
  title: { color: palette.primary.main },
  description: { maxWidth: 560, color: palette.text.secondary },
  banner: { display: 'flex', alignItems: 'center', gap: spacing(1), padding: spacing(1.5, 2), borderRadius: 16 },
  bannerBackground: { background: alpha(palette.primary.main, 0.2) },
  navigation: { display: 'flex', justifyContent: 'center', minHeight: 44 },
  dot: { width: 44, height: 44, padding: 16, '&::before': { width: 12, height: 12, opacity: 0.35 } },
  currentDot: { '&::before': { width: 12, outline: `2px solid ${palette.primary.main}`, outlineOffset: 2 } },
  onward: { width: '100%', maxWidth: 480, margin: '0 auto', padding: spacing(1, 2.5, 3) },
  terms: { marginBottom: spacing(2), color: palette.text.secondary },
}))
