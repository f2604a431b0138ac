import { makeStyles } from 'tss-react/mui'
import type { OnboardingSlide } from '#contracts/home'
import { Icon } from '../../widgets/icons/icon.tsx'
import { slideIcon } from '../../widgets/icons/slide-icon.ts'
import { Markup } from '../../widgets/text/markup.tsx'

interface OnboardingSlidesProps {
  slides: OnboardingSlide[]
  current: number
  /** Fetches every picture at once, not when its slide comes near. */
  isEager?: boolean
  classes?: { slide?: string; text?: string }
}

/** The slides in a row. The carousel around them moves the row. */
export function MirelliteOnboardingSlides({ slides, current, isEager, classes: given }: OnboardingSlidesProps) {
  const { classes } = useStyles(undefined, { props: { classes: given } })
  return (
    <div className={classes.slides}>
      {slides.map((slide, index) => (
        <div key={slide.id ?? slide.title} className={classes.slide} inert={index !== current}>
          <div className={classes.picture} aria-hidden>
            <Icon icon={slideIcon(slide)} uriProps={{ loading: isEager || index === 0 ? 'eager' : 'lazy' }} />
          </div>
          <div className={classes.text}>
            <Markup component="h2" variant="h1" html={slide.title} tabIndex={0} />
            <Markup component="p" variant="subtitle1" html={slide.description} tabIndex={0} />
          </div>
        </div>
      ))}
    </div>
  )
}

/** Where the picture stands beside the text. */
const lowScreen = '@media (orientation: landscape) and (max-height: 480px)'

const useStyles = makeStyles({ name: 'SteppedOnBoarding' })(({ palette, spacing }) => ({
  slides: { display: 'flex', width: '100%' },
  slide: {
    display: 'flex',
    flexDirection: 'column',
    flex: '0 0 100%',
    minWidth: 0,
    overflowY: 'auto',
    maskImage: `linear-gradient(#000 calc(100% - ${spacing(2)}), transparent)`,
    [lowScreen]: { flexDirection: 'row' },
  },
  /** Gives way to the text, and asks for no room of its own. */
  picture: {
    contain: 'size',
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'center',
    flex: '1 1 0',
    minHeight: 0,
    padding: 'min(24px, 3vh)',
    borderRadius: '0 0 32px 32px',
    overflow: 'hidden',
    background: palette.background.default,
    color: palette.primary.main,
    fontSize: 96,
    '& img': { width: '100%', maxWidth: 360, height: '100%', maxHeight: 320, objectFit: 'contain' },
    [lowScreen]: { flex: '0 0 40%', borderRadius: '0 0 32px 0' },
  },
  text: {
    display: 'flex',
    flexDirection: 'column',
    flexShrink: 0,
    gap: spacing(1.5),
    width: '100%',
    maxWidth: 560,
    /** As high on every slide, where there is room. */
    minHeight: 'min(208px, 50%)',
    margin: '0 auto',
    padding: spacing(3, 3, 2),
    '& .orange': { color: '#FF8500' },
    '& .green': { color: '#3DA930' },
    '& .blue': { color: palette.secondary.main },
    [lowScreen]: { flexShrink: 1, justifyContent: 'safe center' },
  },
}))
