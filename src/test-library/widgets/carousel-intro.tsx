import { Button, IconButton } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { inOrder } from '#shared'
import { Markup, SlideDots, useCarousel, useClosedByBack, useOwnWords } from '#views/widgets'
import { Image } from './image.tsx'

export interface CarouselIntroConfig {
  title: string
  imageUrl?: string
  subtitle?: string
  body?: string
  continueButtonCaption: string
  continueButtonDisabledCaption?: string
  disableContinueButton?: boolean
  /** Without one the test can't be skipped here. */
  introSkipTestButtonCaption?: string
}

export interface CarouselInstructions {
  /** How many dots there are. */
  numberOfSteps: number
  skipButtonCaption: string
  showBackButton?: boolean
  dontShowBackButtonOnFirstSlide?: boolean
  backButtonImageUrl?: string
  instructionSteps: InstructionStep[]
}

interface InstructionStep {
  order: number
  imageUrl?: string
  title?: string
  subtitle?: string
  body?: string
  buttonCaption: string
}

interface CarouselIntroProps {
  intro: CarouselIntroConfig
  instructions: CarouselInstructions
  /** Hears whether the customer skips the test. */
  finishIntro(isSkipped: boolean): void
}

/** Introduces a test: a page that says what it is, then slides that show what to do. */
export function CarouselIntro({ intro, instructions, finishIntro }: CarouselIntroProps) {
  const { classes } = useStyles()
  const [isReading, setReading] = useState(true)
  if (!isReading) return <Instructions {...instructions} onEnd={() => finishIntro(false)} />
  const { disableContinueButton = false, continueButtonDisabledCaption, introSkipTestButtonCaption } = intro
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: keys scroll it where the screen is low
    <div className={classes.introContainer} tabIndex={0}>
      <div className={classes.introInstructionsContainer}>
        <div className={classes.introTitleContainer}>
          <Markup component="h1" variant="h1" className={classes.introTitle} html={intro.title} />
        </div>
        <div className={classes.introImageContainer}>
          <Image src={intro.imageUrl} />
        </div>
        <Markup component="h2" variant="h3" className={classes.introSubtitle} html={intro.subtitle} />
        <Markup component="div" variant="subtitle1" className={classes.introBody} html={intro.body} />
      </div>
      <div className={classes.introButtonContainer}>
        <Button
          variant="contained"
          className={classes.introButton}
          disabled={disableContinueButton}
          onClick={() => setReading(false)}
        >
          {(disableContinueButton && continueButtonDisabledCaption) || intro.continueButtonCaption}
        </Button>
        {introSkipTestButtonCaption && (
          <Button variant="outlined" className={classes.introButton} onClick={() => finishIntro(true)}>
            {introSkipTestButtonCaption}
          </Button>
        )}
      </div>
    </div>
  )
}

function Instructions({ onEnd, ...instructions }: CarouselInstructions & { onEnd(): void }) {
  const { numberOfSteps, skipButtonCaption, showBackButton, dontShowBackButtonOnFirstSlide, ...more } = instructions
  const { classes } = useStyles()
  const words = useOwnWords()
  const steps = inOrder(more.instructionSteps)
  const { carousel, current, move } = useCarousel(() => {})
  useClosedByBack(current > 0 ? () => move(current - 1) : undefined)
  const hasBackButton = showBackButton && !(dontShowBackButtonOnFirstSlide && current === 0)
  return (
    <div className={classes.instructionsContainer}>
      <div className={classes.instructionsSkipButtonContainer}>
        <Button className={classes.instructionsSkipButton} onClick={onEnd}>
          {skipButtonCaption}
        </Button>
      </div>
      <div ref={carousel} className={classes.slides}>
        <div className={classes.track}>
          {steps.map((step, place) => (
            <section key={step.order} className={classes.instructionStep} inert={place !== current}>
              <div className={classes.instructionImageContainer}>
                <Image src={step.imageUrl} />
              </div>
              <div className={classes.instructionsNavContainer}>
                <SlideDots
                  isHidden
                  count={numberOfSteps}
                  current={current}
                  onSelect={move}
                  classes={{ dot: classes.dot, currentDot: classes.active }}
                />
              </div>
              <div className={classes.instructionContainer}>
                <div className={classes.instruction}>
                  <Markup component="h1" variant="h2" className={classes.instructionTitle} html={step.title} />
                  <Markup component="h2" variant="h4" className={classes.instructionSubtitle} html={step.subtitle} />
                  <Markup component="div" className={classes.instructionBody} html={step.body} />
                </div>
              </div>
              <div className={classes.instructionActions}>
                {hasBackButton && (
                  <IconButton
                    className={classes.instructionsBackButton}
                    aria-label={words.back}
                    disabled={current === 0}
                    onClick={() => move(current - 1)}
                  >
                    <Image src={more.backButtonImageUrl} className={classes.backPicture} />
                  </IconButton>
                )}
                <Button
                  variant="contained"
                  className={classes.instructionsNextButton}
                  onClick={() => (current === steps.length - 1 ? onEnd() : move(current + 1))}
                >
                  {step.buttonCaption}
                </Button>
              </div>
            </section>
          ))}
        </div>
      </div>
    </div>
  )
}

const useStyles = makeStyles({ name: 'CarouselIntro' })(({ direction, palette, spacing }) => ({
  introContainer: {
    position: 'absolute',
    inset: 0,
    display: 'flex',
    flexDirection: 'column',
    maxWidth: 480,
    margin: '0 auto',
    overflowY: 'auto',
  },
  introInstructionsContainer: {
    display: 'flex',
    flexDirection: 'column',
    flex: '1 0 auto',
    padding: spacing(4, 4, 2),
    textAlign: 'center',
  },
  introTitleContainer: {},
  introTitle: { margin: 0 },
  introImageContainer: {
    display: 'grid',
    placeItems: 'center',
    flex: 1,
    minHeight: 120,
    padding: spacing(3, 0),
    '& > *': { maxWidth: '100%', maxHeight: 320 },
  },
  introSubtitle: { margin: spacing(0, 0, 1) },
  introBody: { color: palette.text.secondary },
  introButtonContainer: {
    position: 'sticky',
    bottom: 0,
    display: 'grid',
    gap: spacing(2),
    padding: spacing(2, 4, 4),
    background: palette.background.default,
  },
  introButton: {},
  instructionsContainer: {
    position: 'absolute',
    inset: 0,
    display: 'flex',
    flexDirection: 'column',
    maxWidth: 480,
    margin: '0 auto',
  },
  instructionsSkipButtonContainer: { flexShrink: 0, padding: spacing(1, 2), textAlign: 'end' },
  instructionsSkipButton: {},
  slides: { flex: 1, minHeight: 0, overflow: 'hidden' },
  track: { display: 'flex', height: '100%' },
  instructionStep: {
    display: 'flex',
    flexDirection: 'column',
    flex: '0 0 100%',
    boxSizing: 'border-box',
    minWidth: 0,
    padding: spacing(0, 3),
    overflowY: 'auto',
  },
  instructionImageContainer: {
    display: 'grid',
    placeItems: 'center',
    flex: '1 0 120px',
    '& > *': { maxWidth: '100%', maxHeight: 300 },
  },
  instructionsNavContainer: { flexShrink: 0 },
  dot: {},
  active: {},
  instructionContainer: { flexShrink: 0, padding: spacing(2), borderRadius: 16, background: palette.background.paper },
  instruction: { display: 'grid', gap: spacing(1) },
  instructionTitle: { margin: 0, color: palette.primary.main },
  instructionSubtitle: { margin: 0 },
  instructionBody: {},
  instructionActions: {
    position: 'sticky',
    bottom: 0,
    display: 'flex',
    flexShrink: 0,
    justifyContent: 'space-between',
    gap: spacing(1.5),
    padding: spacing(2, 0, 4),
    background: palette.background.default,
  },
  instructionsBackButton: { width: 48 },
  backPicture: { transform: direction === 'rtl' ? 'scaleX(-1)' : 'none' },
  instructionsNextButton: { flex: 1 },
}))
