/*
 * Draws the test and wires its buttons, while useGhosts keeps the state and judges the marks. One
 * layer over the page takes the touches; pictures and marks lie in it without catching any
 * themselves. The flags from the hook decide what shows: a note with a skip button while pictures
 * are being planted, the clock while marks can be made, then a note with the way on, and last the
 * result.
 */
import { makeStyles } from 'tss-react/mui'
import { defineTest } from '../../../registry/define-test.ts'
import { FullPage, Image, ProgressContainer, ResultBar, TestSnackbar } from '../../../widgets/index.ts'
import { defaultParams, type GhostParams } from './ghost-params.ts'
import { useGhosts } from './use-ghosts.ts'

/** The customer touches faint traces of what phones show for long, against the clock. */
export const ScreenBurnInV2 = defineTest<GhostParams>({ defaultParams, isFullScreen: true }, props => {
  const { params, done } = props
  const { strings, marker, allowSkip, allowRetry, allowFailRetry } = params
  const { classes } = useStyles()
  // The pictures below turn about their top right corner, which has to match boxOf, as touches are
  // judged by the box it works out.
  const test = useGhosts(props)
  const { step, isLast, result, leftTime } = test
  // Offered in two places under separate settings: allowRetry after the last step, before the
  // verdict, and allowFailRetry once the test has failed.
  const retry = { type: 'normal', id: 'retry', text: strings.retryTest, onClick: test.retry } as const
  // On the last step this is offered only while the pictures are being prepared, not once the
  // marking is over.
  const skip = { type: 'normal', id: 'skip', text: strings.testSkipButton, onClick: test.skip } as const
  // These are for the animation. Inside the loop over the ghosts the same names stand for the size
  // of a picture.
  const { width = 100, height = 100 } = marker.markerAnimationSize ?? {}
  return (
    <FullPage background={step?.backgroundColor ?? 'white'}>
      <div {...test.surface} className={classes.surface}>
        {test.ghosts.map(({ id, imageUrl, x, y, width, height, opacity, rotation }) => (
          <img
            key={id}
            src={imageUrl}
            alt=""
            draggable={false}
            className={classes.ghost}
            style={{
              left: x,
              top: y,
              width,
              height,
              opacity,
              transform: `rotate(${rotation}deg)`,
              transformOrigin: 'top right',
            }}
          />
        ))}
        {test.marks.map(({ x, y, ...size }) => (
          <span key={`${x} ${y}`} className={classes.mark} style={{ left: x, top: y, ...size }}>
            <Image src={marker.markerImage} className={classes.marker} style={{ opacity: marker.markerOpacity || 1 }} />
            <Image
              src={marker.markerAnimation}
              className={classes.animation}
              style={{ width, height }}
              loop={false}
              removeOnDone
            />
          </span>
        ))}
      </div>
      {params.showTestTimer && test.isMarking && <ProgressContainer seconds={leftTime} />}
      <TestSnackbar
        open={allowSkip && test.isPreparing}
        testParams={params}
        message={strings.mainInstructions}
        submessage={strings.testSkipButtonHeader}
        action={[skip]}
      />
      <TestSnackbar
        open={test.isOver}
        testParams={params}
        message={strings[`${step?.id}MarkingInstruction`] || strings.markingInstructions}
        submessage={allowSkip && !isLast && strings.testSkipButtonHeader}
        action={[
          isLast && allowRetry && test.isRetryLeft && retry,
          isLast
            ? { type: 'normal', id: 'next', text: strings.userDoneButton, main: true, onClick: test.finish }
            : { type: 'normal', id: 'next', text: strings.next, onClick: test.goOn },
          allowSkip && !isLast && skip,
        ]}
      />
      <ResultBar
        params={params}
        done={reported => done(reported)}
        result={result}
        action={[allowFailRetry && test.isRetryLeft && test.hasFailed && retry]}
      />
    </FullPage>
  )
})

/**
 * With pointerEvents off, a touch on a picture or mark reaches the surface beneath. The animation
 * is centred on its mark: at 100 wide over a mark of 50, it sticks out by 25 on each side.
 */
const useStyles = makeStyles({ name: 'ScreenBurnInV2' })({
  surface: { position: 'absolute', inset: 0, overflow: 'hidden' },
  ghost: { position: 'absolute', pointerEvents: 'none' },
  mark: { position: 'absolute', pointerEvents: 'none' },
  marker: { width: '100%', height: '100%' },
  animation: { position: 'absolute', top: '50%', left: '50%', transform: 'translate(-50%, -50%)' },
})
