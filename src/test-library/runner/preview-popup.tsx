/*
 * Draws a dialog with title, picture, text and buttons from the test's parameters, and turns a
 * press into one of two callbacks. It never closes itself: whoever shows it replaces or clears it,
 * so it can cover the time in which the test gets ready. Every styled element carries classes from
 * two style sheets, so that a theme can reach it under either name.
 */
import { Button, Dialog } from '@mui/material'
import { useId, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { Markup } from '#views/widgets'
import type { TestParams } from '../registry/test-params.ts'
import { Image } from '../widgets/image.tsx'

interface PreviewPopupProps {
  params: TestParams
  onStart(): void
  onSkip(): void
}

/** Tells the customer what a test is about before it starts. It stays until the test is there. */
export function PreviewPopup({ params, onStart, onSkip }: PreviewPopupProps) {
  // Without configured buttons the whole row is left out, and the dialog then offers no answer of
  // its own.
  const { buttons = [], image, fullScreen = false, customClass, useNewDesign } = params.previewPopupParams ?? {}
  const { previewPopupTitle, previewPopupContent } = params.strings
  const { classes, cx } = useStyles()
  const { classes: alsoKnownAs } = useOtherStyles()
  // Set by the first press and not reset while the popup is mounted. From then on only "skip" can
  // still be pressed, which lets the customer leave while the test is getting ready and keeps a
  // second press from starting it twice.
  const [isAnswered, setAnswered] = useState(false)
  // Links the dialog to its title for screen readers. Inside the list of buttons the same name
  // means the id of a button.
  const id = useId()
  const answer = (chosen: string) => {
    setAnswered(true)
    if (chosen === 'skip') onSkip()
    else onStart()
  }
  // Picture and title are drawn from an array whose order depends on useNewDesign, hence their
  // keys.
  const picture = <Image key="picture" src={image} className={cx(classes.image, alsoKnownAs.image)} />
  const title = (
    <Markup
      key="title"
      id={id}
      component="h1"
      variant="h2"
      className={cx(classes.title, alsoKnownAs.title)}
      html={previewPopupTitle}
      tabIndex={0}
    />
  )
  // With no transition the popup comes and goes at once, so nothing of it fades over the test that
  // takes its place.
  return (
    <Dialog
      open
      fullScreen={fullScreen}
      transitionDuration={0}
      aria-labelledby={id}
      className={cx(customClass && classes.customClass, customClass && alsoKnownAs.customClass)}
      classes={{ paper: cx(classes.paper, alsoKnownAs.paper) }}
    >
      <div className={cx(classes.content, alsoKnownAs.content)}>
        {useNewDesign ? [picture, title] : [title, picture]}
        <Markup
          component="div"
          variant="subtitle1"
          className={cx(classes.text, alsoKnownAs.text)}
          html={previewPopupContent}
        />
      </div>
      {buttons.length > 0 && (
        <div className={cx(classes.buttons, alsoKnownAs.buttons)}>
          {buttons.map(({ id, label }) => (
            <Button
              key={id}
              variant={id === 'skip' ? 'text' : 'contained'}
              className={cx(classes.button, alsoKnownAs.button)}
              disabled={isAnswered && id !== 'skip'}
              onClick={() => answer(id)}
            >
              {label}
            </Button>
          ))}
        </div>
      )}
    </Dialog>
  )
}

/**
 * The content takes the free height and scrolls by itself, which keeps the buttons in view below
 * it. "safe center" falls back to the start when the text is too long, as plain centring would
 * push its top out of reach of scrolling.
 */
const useStyles = makeStyles({ name: 'PreviewPopup' })(({ palette, spacing }) => ({
  customClass: {},
  paper: { background: palette.background.default, textAlign: 'center' },
  content: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'safe center',
    flex: 1,
    gap: spacing(2),
    boxSizing: 'border-box',
    width: '100%',
    maxWidth: 480,
    margin: '0 auto',
    padding: spacing(4, 3, 2),
    overflowY: 'auto',
    /** Where a long text goes on. */
    maskImage: `linear-gradient(#000 calc(100% - ${spacing(2)}), transparent)`,
  },
  image: { flexShrink: 0, maxWidth: '100%', height: 136, objectFit: 'contain' },
  title: { margin: 0 },
  text: { color: palette.text.secondary },
  buttons: {
    display: 'flex',
    flexDirection: 'column',
    gap: spacing(1),
    boxSizing: 'border-box',
    width: '100%',
    maxWidth: 480,
    margin: '0 auto',
    padding: spacing(1, 3, 4),
  },
  button: {},
}))

/** Themes know the popup by two names. */
const useOtherStyles = makeStyles({ name: 'dtlPreviewPopup' })({
  customClass: {},
  paper: {},
  content: {},
  image: {},
  title: {},
  text: {},
  buttons: {},
  button: {},
})
