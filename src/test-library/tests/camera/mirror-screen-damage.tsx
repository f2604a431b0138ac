/*
 * Runs a full-screen camera test in which the phone photographs its own dark screen in a mirror.
 * The state lives in useDamageCheck; this component passes that check to DamagePage and picks
 * texts and styles from it. The check's progress and countdown choose the instruction, and once
 * there is a damage result it gives the pass or fail message, the marks on the picture and the
 * offer to retry. Continuing from the snackbar hands the result and the metadata to done, which
 * DamagePage receives as well.
 */
import { makeStyles } from 'tss-react/mui'
import { TestResultCode } from '#shared'
import { Markup } from '#views/widgets'
import { defineTest, type TestProps } from '../../registry/define-test.ts'
import { Image, TestSnackbar } from '../../widgets/index.ts'
import { DamagePage } from './damage/damage-page.tsx'
import { damageParams, damageStrings } from './damage/damage-params.ts'
import { MarkedPhone } from './damage/marked-phone.tsx'
import { useDamageCheck } from './damage/use-damage-check.ts'

/**
 * The order of the spreads matters: entries below them replace shared ones of the same name. The
 * strings need a spread of their own, because this strings object replaces the one from
 * damageParams whole, and texts such as retryTest come from damageStrings.
 */
const defaultParams = {
  ...damageParams,
  takePictureTimeout: 40_000,
  deviceDetectionCaptureColor: 'black',
  /** Plays four seconds of colours before the picture. */
  showCalibrationColors: false,
  mirrorDetectionInstructionImage: './fonts/mirrorInstruction.svg',
  explanationInstructionImage: './fonts/mirrorInstruction.svg',
  snackbarOptions: { verticalActions: false },
  strings: {
    ...damageStrings,
    mirrorDetectionPhaseInstruction: 'Hold your phone with the screen facing in front of a mirror',
    mirrorDetectionPhaseBodyInstruction: '',
    mirrorDetectionPhaseMirroredInstruction: 'Make sure the outer-edges of your phone are in line with the frame',
    holdSteadyInstruction: 'Hold the device steady',
    openExplanationLink: 'How does this test work?',
    approveScreenDetectionUse: 'Use',
    noDamageDetectedPassMessage: 'No damage detected on screen',
    damageDetectedErrorMessage: 'Screen damage detected',
  },
}

type Props = TestProps<typeof defaultParams> & { loggingContext?: Record<string, unknown> }

/** Photographs the dark screen in a mirror and shows what is wrong with it. */
export const MirrorScreenDamage = defineTest({ defaultParams, isFullScreen: true }, (props: Props) => {
  const { params, done, loggingContext } = props
  const { strings, allowFailRetry, maxNumberOfRetries } = params
  const { classes, cx } = useStyles()
  // The 4000 matches the four seconds of the calibration animation in the styles below, so change
  // both together. There is one capture colour, and a device without a camera ends as skipped, not
  // failed.
  const check = useDamageCheck(props, {
    captureColours: [params.deviceDetectionCaptureColor],
    settleTime: params.showCalibrationColors ? 4000 : 500,
    limitCounts: 'from start',
    resultWithoutCamera: TestResultCode.Skipped,
  })
  const { damage, progress, countdown } = check
  // Both fields are undefined until there is a damage result. The page and the final done call get
  // this same object.
  const metaData = { damagePortion: damage?.portion, capturedDevice: damage?.capturedDevice[0] }
  // A missing result counts as not passed, so the failure texts stand for everything except an
  // explicit pass.
  const hasPassed = damage?.result === TestResultCode.Pass
  // A maximum of 0 or none at all means no limit. With a maximum of 2, retry is offered after 0 or
  // 1 failed attempts and no longer at 2.
  const canRetry = !hasPassed && allowFailRetry && (!maxNumberOfRetries || maxNumberOfRetries > check.failedAttempts)

  // The instruction has three stages. At progress 0 it shows the upright texts and the mirror
  // image; at 20, say, the image gives way to a line of flipped text; from 33 on only the flipped
  // "hold steady" text is left, with the countdown while it is above 0. Flipped text reads
  // correctly in the mirror, where the person is looking by then.
  return (
    <DamagePage
      check={check}
      classes={classes}
      params={params}
      done={done}
      loggingContext={loggingContext}
      hasOutline
      codeCaption={strings.mirrorDetectionPhaseInstruction}
      explanationImage={params.explanationInstructionImage}
      captureLayer={params.showCalibrationColors ? classes.calibration : undefined}
      metaData={metaData}
      instruction={
        progress >= 33 ? (
          <div className={classes.mirrored}>
            <Markup component="h1" variant="h3" className={classes.text} html={strings.holdSteadyInstruction} />
            {countdown > 0 && <span className={classes.countdown}>{countdown}</span>}
          </div>
        ) : (
          <>
            <Markup
              component="h1"
              variant="h4"
              className={cx(classes.text, classes.instructionOverride)}
              html={strings.mirrorDetectionPhaseInstruction}
            />
            <Markup
              component="p"
              className={cx(classes.text, classes.instructionsBodyText)}
              html={strings.mirrorDetectionPhaseBodyInstruction}
            />
            {progress > 0 ? (
              <Markup
                component="p"
                className={cx(classes.text, classes.mirrored)}
                html={strings.mirrorDetectionPhaseMirroredInstruction}
              />
            ) : (
              <Image src={params.mirrorDetectionInstructionImage} style={{ width: 50 }} />
            )}
          </>
        )
      }
    >
      <div className={classes.result}>
        <MarkedPhone
          capture={check.captures.at(-1)}
          marks={damage?.marks ?? []}
          alt={hasPassed ? strings.noDamageDetectedPassMessage : strings.damageDetectedErrorMessage}
        />
      </div>
      <TestSnackbar
        open
        testEnd
        type={hasPassed ? 'pass' : 'fail'}
        testParams={params}
        message={hasPassed ? strings.noDamageDetectedPassMessage : strings.damageDetectedErrorMessage}
        action={[canRetry && { type: 'normal', id: 'retry', text: strings.retryTest, onClick: check.retry }]}
        onContinue={() => done(damage?.result ?? TestResultCode.Aborted, metaData)}
      />
    </DamagePage>
  )
})

/**
 * The whole classes object also goes to DamagePage, so the empty entries are part of what it
 * receives. In the calibration, blue turns to green by 1.2 seconds, to red by 2.72 and fades out
 * at 4; "forwards" keeps the last, transparent keyframe, without which the layer would fall back
 * to its own style.
 */
const useStyles = makeStyles({ name: 'MirrorScreenDamage' })(({ spacing }) => ({
  overrideContainer: {},
  circularProgressOverride: {},
  instructionOverride: {},
  instructionsBodyText: {},
  text: { margin: 0 },
  mirrored: { transform: 'scaleX(-1)' },
  countdown: { fontSize: '3rem', fontWeight: 600 },
  result: {
    position: 'absolute',
    inset: 0,
    display: 'grid',
    placeItems: 'center',
    boxSizing: 'border-box',
    padding: spacing(3, 7, 30),
  },
  calibration: {
    animation: '4s linear forwards calibrate',
    '@keyframes calibrate': {
      '0%': { background: '#00f' },
      '30%': { background: '#0f0' },
      '68%': { background: '#f00' },
      '100%': { background: 'transparent' },
    },
  },
}))
