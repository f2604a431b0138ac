import { Button } from '@mui/material'
import { useEffect, useEffectEvent, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { PermissionName, PermissionStatus } from '#native/services'
import { TestResultCode } from '#shared'
import { Markup, useClosedByBack } from '#views/widgets'
import { loadObjectDetectionModel } from '#views/widgets/device-camera'
import { defineTest, type TestProps } from '../../registry/define-test.ts'
import { CarouselIntro, FullPage, Image, log, logError, TestSnackbar } from '../../widgets/index.ts'
import { DamagePage } from './damage/damage-page.tsx'
import { damageParams, damageStrings } from './damage/damage-params.ts'
import { MarkedPhone } from './damage/marked-phone.tsx'
import { type DamageCheck, useDamageCheck } from './damage/use-damage-check.ts'

interface ResultScreen {
  imageUrl?: string
  title?: string
  description?: string
  buttonCaption?: string
  retryButtonCaption?: string
}

const pictures = './images/tests/screen-damage'

const defaultParams = {
  ...damageParams,
  /** The theme's own unless given. */
  defaultBackgroundColor: '',
  deviceDetectionCaptureColors: ['white', 'black'],
  /** The screen needs a while to change, in milliseconds. */
  deviceCaptureBackgroundColorSleepInMs: 250,
  detectCapturedDevice: true,
  secondDetectionDeviation: 50,
  allowDetectionRetry: true,
  allowFailRetry: true,
  showNetworkConnectionPrompt: false,
  prePermissionsPrompt: undefined as { title?: string; description?: string; button: string } | undefined,
  showResult: true,
  failResultSkipDamageDetails: false,
  /** Shows developers what the model finds. */
  debugMode: false,
  explanationInstructionImage: `${pictures}/mirror.svg`,
  rotateImageUrl: `${pictures}/turn.svg`,
  noDeviceDetectedInstructionImage: undefined as string | undefined,
  waitingForPredictionImage: undefined as string | undefined,
  snackbarOptions: { verticalActions: true, defaultVariant: 'slideup' as const },
  intro: {
    title: 'Screen Damage Test',
    imageUrl: `${pictures}/mirror.svg`,
    subtitle: 'We are now going to check your screen for damage by taking a picture of it.',
    body: 'Make sure to use a clean mirror in a well lit room.',
    continueButtonCaption: "Let's Start",
    continueButtonDisabledCaption: 'Loading...',
    introSkipTestButtonCaption: undefined as string | undefined,
  },
  instructions: {
    numberOfSteps: 4,
    skipButtonCaption: 'Skip',
    backButtonImageUrl: `${pictures}/back.svg`,
    showBackButton: true,
    dontShowBackButtonOnFirstSlide: false,
    instructionSteps: [
      {
        order: 1,
        title: 'Get Ready',
        subtitle: "Remove your phone's case and screen protector",
        body: '',
        buttonCaption: 'Next',
        imageUrl: `${pictures}/bare.svg`,
      },
      {
        order: 2,
        title: 'Get Close',
        subtitle: 'Hold your phone close to the mirror',
        body: '(10-15 cm / 4-6 in)',
        buttonCaption: 'Next',
        imageUrl: `${pictures}/mirror.svg`,
      },
      {
        order: 3,
        title: 'Align Your Phone',
        subtitle: "During the test, you'll need to align your phone to the shape on screen.",
        body: 'You may need to TILT your phone to fit it to the shape.',
        buttonCaption: 'Next',
        imageUrl: `${pictures}/shape.svg`,
      },
      {
        order: 4,
        title: 'Your screen will go black',
        subtitle: 'After the shape turns green, your screen will go black',
        body: 'KEEP HOLDING IT STEADY!!',
        buttonCaption: 'Start test',
        imageUrl: `${pictures}/dark.svg`,
      },
    ],
  },
  passResult: {
    imageUrl: `${pictures}/flawless.svg`,
    title: 'Hooray!',
    description: 'No damage detected on your screen',
    buttonCaption: 'Done',
  } as ResultScreen,
  failResult: {
    imageUrl: `${pictures}/damaged.svg`,
    title: 'Oh no...',
    description: 'We detected some damages on your screen.',
    buttonCaption: 'View',
    retryButtonCaption: 'Retry',
  } as ResultScreen,
  /** For a screen that passes though something is wrong with it. */
  defectResult: undefined as ResultScreen | undefined,
  strings: {
    ...damageStrings,
    rotateCaption: 'Your screen should face the mirror',
    phoneAlignmentCaption: 'Get closer',
    holdSteadyInstruction: 'Hold steady',
    qrInvertedCaption: 'Identifying Phone',
    openExplanationLink: 'View Instructions',
    approveScreenDetectionUse: 'Yes',
    damageDetectedErrorMessage: '(tap on the image to hide our markings)',
    retakeImageButtonCaption: 'Retake Test',
    doneButtonCaption: 'Done',
    notDeterminedPermissionTitle: 'Permissions are required',
    notDeterminedPermissionDescription:
      'Please make sure to allow permissions in order to run the complete set of tests',
    deniedPermissionTitle: 'Required Permissions are denied',
    deniedPermissionDescription:
      'In order to run the complete set of tests, please manually allow the permissions through the device settings, then re-launch the app',
    networkConnectionPromptTitle: 'Internet Connection is Required',
    networkConnectionPromptDescription:
      'Please make sure that the device is connected to the internet in order to run the screen damage test.',
  },
}

type Props = TestProps<typeof defaultParams> & { loggingContext?: Record<string, unknown> }

/** Explains how to hold the phone before a mirror, photographs its screen white and black, and shows what is wrong with it. */
export const ScreenDamage = defineTest({ defaultParams, isFullScreen: true }, (props: Props) => {
  const { params, vantrel, done } = props
  const { strings, intro, instructions, defaultBackgroundColor } = params
  const [stage, setStage] = useState<'reading' | 'asking' | 'checking'>('reading')
  const isOffline = useIsOffline(vantrel)
  const [wasOffline, setWasOffline] = useState(false)
  const isModelReady = useObjectModel()
  const needsNetwork = params.showNetworkConnectionPrompt && isOffline
  if (needsNetwork && !wasOffline) setWasOffline(true)
  const { introSkipTestButtonCaption } = intro
  const canSkipLater = params.allowSkip && !wasOffline && !introSkipTestButtonCaption
  const finishIntro = (isSkipped: boolean) => {
    if (isSkipped) done(TestResultCode.Skipped)
    else setStage(params.prePermissionsPrompt ? 'asking' : 'checking')
  }

  return (
    <FullPage background={defaultBackgroundColor}>
      {stage === 'reading' && !needsNetwork && (
        <CarouselIntro
          finishIntro={finishIntro}
          instructions={instructions}
          intro={{
            ...intro,
            disableContinueButton: !isModelReady,
            ...(wasOffline && { introSkipTestButtonCaption: '' }),
          }}
        />
      )}
      {stage === 'asking' && <PermissionPrompt {...props} onEnd={() => setStage('checking')} />}
      {stage === 'checking' && <Check {...props} canSkip={canSkipLater} />}
      <TestSnackbar
        open={needsNetwork}
        testParams={params}
        message={strings.networkConnectionPromptTitle}
        submessage={strings.networkConnectionPromptDescription}
        action={[
          { type: 'normal', id: 'skip', text: strings.testSkipButton, onClick: () => done(TestResultCode.Skipped) },
        ]}
      />
    </FullPage>
  )
})

/** Whether the phone is still offline. Once it has been online the test goes on as it can. */
function useIsOffline({ api }: Props['vantrel']): boolean {
  const [isOffline, setOffline] = useState(false)
  useEffect(() => {
    const look = async () => {
      const isConnected = await api.net
        .isConnected()
        .promise()
        .catch(() => false)
      setOffline(!isConnected)
      if (isConnected) clearInterval(timer)
    }
    const timer = setInterval(look, 500)
    void look()
    return () => clearInterval(timer)
  }, [api])
  return isOffline
}

/** Fetches the model for objects while the customer reads. Where that fails, the camera asks for it again and says so. */
function useObjectModel(): boolean {
  const [isReady, setReady] = useState(false)
  useEffect(() => {
    loadObjectDetectionModel()
      .catch(logError)
      .finally(() => setReady(true))
  }, [])
  return isReady
}

/** Tells why the camera is needed, unless the phone has already let the app use it. */
function PermissionPrompt({ params, vantrel, onEnd }: Props & { onEnd(): void }) {
  const { strings, prePermissionsPrompt: prompt } = params
  const [status, setStatus] = useState<PermissionStatus>()
  useEffect(() => {
    const read = async () => {
      const permissions = await vantrel.api.permission.getSupportedPermissions()
      const camera = permissions.find(({ permissionName }) => permissionName === PermissionName.Camera)
      setStatus(camera?.permissionStatus ?? PermissionStatus.Granted)
    }
    read().catch(error => {
      log('the permissions are unknown: %O', error)
      setStatus(PermissionStatus.Granted)
    })
  }, [vantrel])
  const isDenied = status === PermissionStatus.Denied
  const isAsked = isDenied || status === PermissionStatus.NotDetermined
  useEffect(() => {
    if (status !== undefined && !isAsked) onEnd()
  })
  return (
    <TestSnackbar
      open={isAsked}
      type="warning"
      testParams={params}
      message={(isDenied ? strings.deniedPermissionTitle : strings.notDeterminedPermissionTitle) || prompt?.title}
      submessage={
        (isDenied ? strings.deniedPermissionDescription : strings.notDeterminedPermissionDescription) ||
        prompt?.description
      }
      action={[{ type: 'normal', id: 'done', text: prompt?.button ?? '', main: true, onClick: onEnd }]}
    />
  )
}

function Check({ canSkip, ...props }: Props & { canSkip: boolean }) {
  const { params, done, loggingContext } = props
  const { strings, defectResult } = params
  const { classes } = useStyles()
  const check = useDamageCheck(props, {
    captureColours: params.deviceDetectionCaptureColors,
    settleTime: params.deviceCaptureBackgroundColorSleepInMs,
    limitCounts: 'once seen',
    resultWithoutCamera: TestResultCode.Fail,
  })
  const { damage, isSeen, progress, error } = check
  const passedWithRejects = !!defectResult && !!damage?.portion && damage.portion < params.damagePortionThreshold
  const metaData = { damagePortion: damage?.portion, capturedDevice: damage?.capturedDevice, passedWithRejects }
  const tellDevelopers = useEffectEvent(() => {
    if (!params.debugMode) return
    alert(`Phone detected = ${check.captures.some(({ isPhoneDetected }) => isPhoneDetected)}`)
    alert(JSON.stringify(check.captures[0]?.debugData))
  })
  const isApproving = check.phase === 'approving'
  useEffect(() => {
    if (isApproving) tellDevelopers()
  }, [isApproving])
  const isRefused = error instanceof DOMException && error.name === 'NotAllowedError'

  return (
    <DamagePage
      check={check}
      classes={classes}
      params={params}
      done={done}
      loggingContext={loggingContext}
      hasOutline={isSeen}
      codeCaption={strings.qrInvertedCaption}
      explanationImage={params.explanationInstructionImage}
      noPhoneImage={params.noDeviceDetectedInstructionImage}
      waitingImage={params.waitingForPredictionImage}
      debugMode={params.debugMode}
      allowSkip={canSkip}
      failure={
        isRefused
          ? { title: strings.deniedPermissionTitle, description: strings.deniedPermissionDescription }
          : undefined
      }
      metaData={metaData}
      isSilent={params.skipTestPassNotification || !params.showResult}
      instruction={
        isSeen || progress >= 33 ? (
          <Markup
            component="h1"
            variant="h2"
            className={classes.mirrored}
            html={progress >= 33 ? strings.holdSteadyInstruction : strings.phoneAlignmentCaption}
          />
        ) : (
          <>
            <Image src={params.rotateImageUrl} style={{ width: 50 }} />
            <Markup component="h1" variant="h4" className={classes.text} html={strings.rotateCaption} />
          </>
        )
      }
    >
      <Result {...props} check={check} metaData={metaData} isDefect={passedWithRejects} />
    </DamagePage>
  )
}

interface ResultProps extends Props {
  check: DamageCheck
  metaData: Record<string, unknown>
  isDefect: boolean
}

/** Says how the screen is, and shows the damage if the customer wants to see it. */
function Result({ params, done, check, metaData, isDefect }: ResultProps) {
  const { strings, passResult, failResult, defectResult = {}, failResultSkipDamageDetails, maxNumberOfRetries } = params
  const { classes } = useStyles()
  const [isShowingDamage, setShowingDamage] = useState(false)
  const [areMarksHidden, setMarksHidden] = useState(false)
  const { damage } = check
  const hasPassed = damage?.result === TestResultCode.Pass
  const screen = isDefect ? defectResult : hasPassed ? passResult : failResult
  const report = () => damage && done(damage.result, metaData)
  const retryCaption = isDefect
    ? defectResult.retryButtonCaption
    : !hasPassed && failResultSkipDamageDetails && failResult.retryButtonCaption
  const canRetry = params.allowFailRetry && (!maxNumberOfRetries || maxNumberOfRetries > check.failedAttempts)
  useClosedByBack(isShowingDamage ? () => setShowingDamage(false) : report)

  if (isShowingDamage) {
    return (
      <div className={classes.damage}>
        <button type="button" className={classes.marked} onClick={() => setMarksHidden(!areMarksHidden)}>
          <MarkedPhone
            capture={check.captures.at(-1)}
            marks={areMarksHidden ? [] : (damage?.marks ?? [])}
            alt={strings.damageDetectedErrorMessage}
          />
        </button>
        <TestSnackbar
          open
          type="fail"
          testParams={params}
          message={strings.damageDetectedErrorMessage}
          action={[
            canRetry && { type: 'normal', id: 'retry', text: strings.retakeImageButtonCaption, onClick: check.retry },
            { type: 'normal', id: 'done', text: strings.doneButtonCaption, main: true, onClick: report },
          ]}
        />
      </div>
    )
  }
  return (
    <div className={classes.result}>
      <Image src={screen.imageUrl} className={classes.image} />
      <Markup component="h1" variant="h1" className={classes.text} html={screen.title} />
      <Markup component="p" className={classes.text} html={screen.description} />
      <div className={classes.buttons}>
        <Button
          variant="contained"
          onClick={hasPassed || failResultSkipDamageDetails ? report : () => setShowingDamage(true)}
        >
          {screen.buttonCaption}
        </Button>
        {retryCaption && (
          <Button variant="outlined" onClick={check.retry}>
            {retryCaption}
          </Button>
        )}
      </div>
    </div>
  )
}

const useStyles = makeStyles({ name: 'ScreenDamage' })(({ palette, spacing }) => ({
  overrideContainer: {},
  circularProgressOverride: {},
  text: { margin: 0 },
  mirrored: { margin: 0, transform: 'scaleX(-1)' },
  result: {
    position: 'absolute',
    inset: 0,
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    gap: spacing(2),
    overflowY: 'auto',
    boxSizing: 'border-box',
    padding: spacing(6, 3, 4),
    textAlign: 'center',
    color: palette.text.primary,
    background: palette.background.default,
  },
  image: { width: 160, margin: 'auto 0 16px' },
  buttons: { display: 'grid', gap: spacing(1.5), width: '100%', maxWidth: 400, marginTop: 'auto' },
  damage: {
    position: 'absolute',
    inset: 0,
    display: 'grid',
    placeItems: 'center',
    boxSizing: 'border-box',
    padding: spacing(3, 5, 34),
    background: palette.background.default,
  },
  marked: {
    maxWidth: '100%',
    padding: 0,
    border: 0,
    background: 'none',
    cursor: 'pointer',
  },
}))
