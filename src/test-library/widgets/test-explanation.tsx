/*
 * Lays a page of instructions over a test, with a way back at the top and a button to confirm at
 * the bottom. Whether it shows is up to the parent. Both buttons, as well as `useClosedByBack`,
 * get the same `onClose`, and the page goes only once the parent answers that by turning `isOpen`
 * false.
 */
import { Button, Fade } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import { Markup, useClosedByBack } from '#views/widgets'
import type { TestParams } from '../registry/test-params.ts'
import { Image } from './image.tsx'
import { BackButton } from './snackbar/back-button.tsx'

interface TestExplanationProps {
  /**
   * `title` and `instructions` are drawn through `Markup` and may hold HTML, while `okButtonText`
   * is drawn as plain text, where tags would show as they are.
   */
  strings: { title: string; instructions: string; okButtonText: string }
  instructionImage?: string | undefined
  isOpen: boolean
  /** The customer has read enough. */
  onClose(): void
  testParams: TestParams
}

/** A page over a test that explains what to do. */
export function TestExplanation({ strings, instructionImage, isOpen, onClose, testParams }: TestExplanationProps) {
  const { classes } = useStyles()
  // Given only while the page is open. The component itself stays mounted when closed, as `Fade`
  // removes just its content, so a constant handler would stay in place with nothing on screen to
  // close.
  useClosedByBack(isOpen ? onClose : undefined)
  return (
    <Fade in={isOpen} timeout={150} mountOnEnter unmountOnExit>
      <section className={classes.root}>
        <div className={classes.backButtonContainer}>
          <BackButton
            picture={testParams.resourcesOverride?.backIcon}
            className={classes.backButton}
            onClick={onClose}
          />
        </div>
        <Markup component="h1" variant="h2" className={classes.title} html={strings.title} />
        <Image src={instructionImage} className={classes.instructionImage} />
        <Markup component="div" className={classes.instructions} html={strings.instructions} />
        <Button variant="contained" className={classes.okButton} onClick={onClose}>
          {strings.okButtonText}
        </Button>
      </section>
    </Fade>
  )
}

/**
 * `absolute` fills the nearest positioned ancestor, so that one decides how much is covered.
 * `instructions` grow to push the button down when the text is short, and never shrink, so long
 * text makes the root scroll.
 */
const useStyles = makeStyles({ name: 'dtlExplanation' })(({ palette, shadows, spacing }) => ({
  root: {
    position: 'absolute',
    inset: 0,
    /** Above whatever the test says meanwhile. */
    zIndex: 100,
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    gap: spacing(2),
    overflowY: 'auto',
    padding: spacing(1, 3, 4),
    background: palette.background.default,
  },
  backButtonContainer: { alignSelf: 'flex-start', marginInlineStart: spacing(-2) },
  backButton: {},
  title: { margin: 0, textAlign: 'center' },
  instructionImage: { flexShrink: 0, maxWidth: '100%', maxHeight: '35%', borderRadius: 6, boxShadow: shadows[3] },
  instructions: { flex: '1 0 auto', maxWidth: 480 },
  okButton: { flexShrink: 0, width: '100%', maxWidth: 432 },
}))
