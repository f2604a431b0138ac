/*
 * Defines a camera test that gathers objects without asking for confirmation in between.
 * RecognitionTest supplies the finds, the time left and the result, and the render function turns
 * them into phases. Until there is a result the search is visible, with small pictures of the
 * finds over the camera's. Afterwards the search is hidden and the finds can appear on cards. A
 * pass goes to ResultBar, whereas a failure opens a snackbar with the choice between another try
 * and reporting the failure.
 */
import { Card, CardMedia, Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import { TestResultCode } from '#shared'
import { Markup } from '#views/widgets'
import { defineTest } from '../../registry/define-test.ts'
import { Image, ProgressContainer, ResultBar, TestSnackbar } from '../../widgets/index.ts'
import { CameraPicture } from './objects/camera-picture.tsx'
import { RecognitionTest } from './objects/recognition.tsx'
import { recognitionParams, recognitionStrings } from './objects/recognition-params.ts'

/**
 * The shared texts are spread inside strings as well, since this key would otherwise drop those
 * that come with recognitionParams. Parameters used below but not listed here, such as
 * cardDropShadow, come from that shared set.
 */
const defaultParams = {
  ...recognitionParams,
  allowSkip: true,
  allowUserToFailTestOnTimeout: false,
  /** The theme's own unless given. */
  testCaptionColor: '',
  instructionImage: './images/tests/camera.svg',
  /** A small picture of each object under the camera's. */
  bottomPreview: true,
  /** The objects on cards at the end. */
  endPreviewScreen: true,
  resultCardBackground: '#eee',
  resultCardTextColor: '#000',
  strings: {
    ...recognitionStrings,
    testLoadingDescription: '',
    testSkipButton: 'Skip',
    testSkipButtonHeader: 'If your phone camera is broken you can skip',
    testSeeDetections: 'The following objects have been detected',
  },
}

/** Collects the things that the customer points the camera at, without stopping. */
export const CameraObjectRecognition = defineTest({ defaultParams }, props => {
  const { params, done } = props
  const { strings, allowSkip } = params
  const { classes } = useStyles()
  // Built here and passed down, so that RecognitionTest can offer skipping without knowing this
  // test's texts. The const assertion keeps 'normal' and 'skip' as literal types instead of
  // widening them to string.
  const skip = {
    type: 'normal',
    id: 'skip',
    text: strings.testSkipButton,
    // Ends the test as skipped, whatever has been found so far.
    onClick: () => done(TestResultCode.Skipped),
  } as const
  // With allowSkip off, the skip property is false instead of a button. Skipping after the timeout
  // is a separate switch, taken from allowUserToFailTestOnTimeout.
  return (
    <RecognitionTest
      {...props}
      isGuided={false}
      skip={allowSkip && skip}
      canSkipAfterTimeout={params.allowUserToFailTestOnTimeout}
    >
      {recognition => {
        // The names in found serve as React keys for the small pictures and the cards, so no name
        // may occur twice.
        const { found, isLooking, leftTime, result } = recognition
        // Compared with undefined rather than tested for truth, so that a result code of zero
        // would count as over, too.
        const isOver = result !== undefined
        // The cards don't depend on a pass: a search that fails after two finds shows those two,
        // together with the snackbar. With nothing found, or endPreviewScreen off, they are left
        // out. The search is only hidden, so CameraPicture stays mounted and is still there when
        // the customer tries again.
        return (
          <>
            <div className={classes.search} hidden={isOver}>
              <Markup
                component="h1"
                variant="h4"
                className={classes.caption}
                style={{ color: params.testCaptionColor }}
                html={isLooking ? strings.testCameraInstructionCaption : strings.loadingModelText}
              />
              <Image src={params.instructionImage} style={{ height: 32 }} />
              <CameraPicture recognition={recognition} params={params}>
                {isLooking && !isOver && <ProgressContainer seconds={leftTime} style={{ top: 16, bottom: 'auto' }} />}
                {params.bottomPreview && (
                  <div className={classes.thumbnails}>
                    {found.map(({ name, image }) => (
                      <img key={name} src={image} alt={name} className={classes.thumbnail} />
                    ))}
                  </div>
                )}
              </CameraPicture>
            </div>
            {isOver && found.length > 0 && params.endPreviewScreen && (
              <div className={classes.search}>
                <Markup
                  component="h1"
                  variant="h3"
                  className={classes.caption}
                  style={{ color: params.testCaptionColor }}
                  html={strings.testSeeDetections}
                />
                {/* biome-ignore lint/a11y/noNoninteractiveTabindex: keys scroll it */}
                <div className={classes.cards} tabIndex={0}>
                  {found.map(({ name, image }) => (
                    <Card
                      key={name}
                      className={classes.card}
                      style={{
                        background: params.resultCardBackground,
                        color: params.resultCardTextColor,
                        boxShadow: params.cardDropShadow,
                      }}
                    >
                      <Typography variant="h4" component="h2" className={classes.name}>
                        {name}
                      </Typography>
                      <CardMedia component="img" image={image} alt="" className={classes.picture} />
                    </Card>
                  ))}
                </div>
              </div>
            )}
            <ResultBar
              params={params}
              done={done}
              message={result === TestResultCode.Pass ? '' : undefined}
              result={result === TestResultCode.Pass ? result : undefined}
            />
            <TestSnackbar
              open={result === TestResultCode.Fail}
              type="warning"
              testParams={params}
              message={strings.testFailed}
              action={[
                { type: 'normal', id: 'retry', text: strings.retryTest, onClick: recognition.retry },
                {
                  type: 'normal',
                  id: 'abort',
                  text: strings.next,
                  main: true,
                  // The failure is passed to done only when this button is pressed. The button
                  // before it calls recognition.retry instead and leaves the test open.
                  onClick: () => done(TestResultCode.Fail),
                },
              ]}
            />
          </>
        )
      }}
    </RecognitionTest>
  )
})

/**
 * The class sets a display of its own, which would defeat the hidden attribute without the extra
 * rule. Cards keep a basis of 200 pixels and neither grow nor shrink, so a long row overflows and
 * scrolls sideways. The animation names only its start, because it ends in the card's normal
 * place, and it is dropped for those who prefer reduced motion.
 */
const useStyles = makeStyles({ name: 'CameraRecognition' })(({ spacing }) => ({
  search: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    gap: spacing(2),
    padding: spacing(3, 2, 20),
    textAlign: 'center',
    '&[hidden]': { display: 'none' },
  },
  caption: { margin: 0 },
  thumbnails: {
    position: 'absolute',
    inset: 'auto 0 16px',
    display: 'flex',
    justifyContent: 'center',
    gap: spacing(1),
  },
  thumbnail: { width: 50, height: 50, objectFit: 'cover', border: '2px solid #fff', borderRadius: 8 },
  cards: { display: 'flex', gap: spacing(2), maxWidth: '100%', overflowX: 'auto', padding: spacing(1) },
  card: {
    flex: '0 0 200px',
    padding: spacing(2),
    animation: '0.4s ease-out slide-up',
    '@keyframes slide-up': { from: { transform: 'translateY(40px)', opacity: 0 } },
    '@media (prefers-reduced-motion: reduce)': { animation: 'none' },
  },
  name: { marginBottom: spacing(1), textTransform: 'capitalize' },
  picture: { height: 200, objectFit: 'contain' },
}))
