/*
 * Defines a guided camera test in which the customer confirms each object before going on.
 * RecognitionTest owns the state and hands it to the render function, which picks texts, overlay
 * and buttons from it. While an object is on show, the buttons call recognition.next or
 * recognition.startOver; otherwise the first is disabled and the second ends the test as aborted.
 * Once there is a result, the steps are hidden and ResultBar receives it.
 */
import { Button } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import { TestResultCode } from '#shared'
import { Markup } from '#views/widgets'
import { defineTest } from '../../registry/define-test.ts'
import { Image, ResultBar } from '../../widgets/index.ts'
import { CameraPicture } from './objects/camera-picture.tsx'
import { RecognitionTest } from './objects/recognition.tsx'
import { recognitionParams, recognitionStrings } from './objects/recognition-params.ts'

/**
 * The shared texts are spread again inside strings, because this key would replace a strings
 * object from recognitionParams as a whole. Texts listed after the spread win over shared ones of
 * the same name.
 */
const defaultParams = {
  ...recognitionParams,
  outlineImage: './images/tests/outline.svg',
  strings: {
    ...recognitionStrings,
    testCameraInstructionTitle: 'Hold device steady',
    objectDetectedCaption: 'Object detected',
    testCameraDetectionCaption: 'The following objects has been detected',
    testContinueButton: 'Continue',
    testNextButton: 'Next',
    testFinishButton: 'Finish',
    testRetryButton: 'Retry step',
    testSkipButtonHeader: 'Skip if phone camera isn’t working',
  },
}

/** Has the customer find things with the camera, and shows each until the customer goes on. */
export const CameraObjectRecognitionV2 = defineTest({ defaultParams }, props => {
  const { params, done } = props
  const { strings, numberOfObjectsToFind } = params
  const { classes } = useStyles()
  return (
    <RecognitionTest {...props} isGuided>
      {recognition => {
        const { found, isShowingObject, isLooking, result } = recognition
        // The newest find, or undefined while none is on show. The texts, the overlay and both
        // buttons all depend on this one value, so they can't disagree about the phase.
        const object = isShowingObject ? found.at(-1) : undefined
        // The object on show is already counted in found. With three to find and the third on
        // show, 3 >= 3 holds and the button reads as the finishing one.
        const isLast = found.length >= numberOfObjectsToFind
        // The steps are hidden rather than removed when a result comes, so CameraPicture stays
        // mounted. The live region also stays in place while its texts change, which is what lets
        // screen readers announce the change.
        return (
          <>
            <div className={classes.steps} hidden={result !== undefined}>
              <div className={classes.texts} aria-live="polite">
                <Markup
                  component="h1"
                  variant="h2"
                  className={classes.text}
                  html={
                    object
                      ? `${strings.objectDetectedCaption} (${found.length}/${numberOfObjectsToFind})`
                      : strings.testCameraInstructionTitle
                  }
                />
                <Markup
                  component="p"
                  className={classes.text}
                  html={
                    object
                      ? strings.testCameraDetectionCaption
                      : isLooking
                        ? strings.testCameraInstructionCaption
                        : strings.loadingModelText
                  }
                />
                {object && <h2 className={classes.name}>{object.name}</h2>}
              </div>
              <CameraPicture recognition={recognition} params={params}>
                {object && (
                  <>
                    <img src={object.image} alt={object.name} className={classes.object} />
                    <Image src={params.outlineImage} className={classes.outline} />
                  </>
                )}
              </CameraPicture>
              <div className={classes.buttons}>
                <Button variant="contained" disabled={!object} onClick={recognition.next}>
                  {!object ? strings.testContinueButton : isLast ? strings.testFinishButton : strings.testNextButton}
                </Button>
                <Button onClick={object ? recognition.startOver : () => done(TestResultCode.Aborted)}>
                  {object ? strings.testRetryButton : strings.testSkipButtonHeader}
                </Button>
              </div>
            </div>
            <ResultBar params={params} done={done} result={result} />
          </>
        )
      }}
    </RecognitionTest>
  )
})

/**
 * The rule for hidden is needed because the display of the class would otherwise override the
 * browser's own hiding. The object's picture covers the camera's with a white ground, and the
 * outline, drawn after it, lies centred on top.
 */
const useStyles = makeStyles({ name: 'CameraRecognitionV2' })(({ spacing }) => ({
  steps: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    gap: spacing(2),
    boxSizing: 'border-box',
    minHeight: '100%',
    padding: spacing(3, 2, 2),
    textAlign: 'center',
    '&[hidden]': { display: 'none' },
  },
  texts: { display: 'grid', alignContent: 'center', gap: spacing(1), minHeight: 120 },
  text: { margin: 0 },
  name: { margin: 0, textTransform: 'capitalize' },
  object: { position: 'absolute', inset: 0, width: '100%', height: '100%', objectFit: 'contain', background: '#fff' },
  outline: { position: 'absolute', inset: 0, margin: 'auto', maxWidth: '90%', maxHeight: '90%' },
  buttons: { display: 'grid', gap: spacing(1), width: '100%', maxWidth: 400, marginTop: 'auto' },
}))
