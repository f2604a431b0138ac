/*
 * Reads which keys the phone has, puts them in order and asks for them one at a time. useKeys
 * delivers the list, place points at the current key, and usePressedKeys listens for all of them
 * at once, so a press before its turn is kept. AskedKey runs the turn of one key and calls back to
 * move place on or to end the test. When place has passed the end of the list, the listening stops
 * and ResultBar gets a Pass.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { VantrelInstance } from '#device'
import { AudioOutput, HidPhysicalKey } from '#native/services'
import { SuggestionKind, TestResultCode, within } from '#shared'
import { Markup, useClosedByBack } from '#views/widgets'
import { defineTest } from '../../registry/define-test.ts'
import {
  FullPage,
  imageResources,
  isIosOperationalSystem,
  log,
  ResultBar,
  stripRoom,
  TestCard,
  TestSnackbar,
  timeToTell,
  Waiting,
} from '../../widgets/index.ts'
import { AskedKey } from './asked-key.tsx'
import { type FoundKeys, orderKeys } from './key-order.ts'
import { useLoadedPictures } from './use-loaded-pictures.ts'

const { Camera, Back, Home, Power, VolumeUp, VolumeDown, RecentApps, Silent } = HidPhysicalKey

/**
 * Search has a caption below but is not among supportedKeys, so by default it is not asked for
 * even if the phone reports it.
 */
const defaultParams = {
  /** In milliseconds, for each key or for all of them. */
  testTimeout: 40_000,
  timeoutIsPerButton: false,
  supportedKeys: [Camera, Back, Home, Power, VolumeUp, VolumeDown, RecentApps, Silent],
  allowSkip: true,
  testCaptionColor: '#000',
  /** A picture or an animation, for keys without one of their own: "instructionImageHome". */
  instructionImage: imageResources.headphones,
  background: '#fff',
  /** In milliseconds. */
  successImageShowLength: 0,
  successImage: '',
  /** Before the first key, in milliseconds. */
  instructionWaitTime: 0,
  showKeysLeftCount: true,
  /** Lets customers say that their phone has no such key. */
  showNoPhysicalButton: false,
  showNoPhysicalButtonForKeys: [Camera, Back, Home, RecentApps],
  strings: {
    mainInstructions:
      'In a few seconds we are going to test all your phone physical keys, please follow the instructions.',
    buttonBack: 'Back',
    buttonCamera: 'Camera',
    buttonHome: 'Home',
    buttonPower: 'Power',
    buttonRecentApps: 'Recent-Apps',
    buttonSearch: 'Search',
    buttonSilent: 'Silent',
    buttonVolumeDown: 'Volume Down',
    buttonVolumeUp: 'Volume Up',
    buttonsLeft: 'keys left',
    buttonSuccessText: 'Check complete',
    buttonNoPhysicalButton: 'No Button',
    timeoutMessage: "We couldn't detect this button.\nDo you need more time?",
    missingPermissionSnackbarMessage: 'Missing permissions',
    testSkipButtonHeader: 'If some your phone physical keys are broken you can skip the test.',
    testSkipButton: 'Skip',
    testInstructionsCaption: 'Please follow the instructions below',
    pleasePressKey: 'Please press the following key -',
  },
}

export type KeyTestParams = typeof defaultParams

/** Asks for one key of the phone after the other. */
export const PhysicalButtonsTest = defineTest({ defaultParams }, ({ params, vantrel, done, event }) => {
  const { strings, allowSkip, testTimeout, timeoutIsPerButton } = params
  const { classes } = useStyles()
  const pictureOf = useLoadedPictures(params, vantrel)
  const { keys, isRefused, retry } = useKeys(params, vantrel)
  const [place, setPlace] = useState(0)
  const [seconds, setSeconds] = useState(testTimeout / 1000)
  const [isAsking, setAsking] = useState(false)
  // No key means one of two things: the list is not there yet, or place has passed its end. isOver
  // tells them apart, and an empty list is over at once.
  const key = keys?.[place]
  const isOver = keys !== undefined && key === undefined
  // Passing undefined at the end makes the hook stop listening. Until then the same array is
  // passed on, so moving to the next key does not interrupt it.
  const [pressed, press] = usePressedKeys(isOver ? undefined : keys, key, vantrel)
  // A press on it is what the test waits for, now or in its turn.
  const isBackTested = key === Back || (keys?.slice(place).includes(Back) && !pressed.has(Back))
  useClosedByBack(isBackTested ? () => press(Back) : undefined)

  // Looking the number up in the enum gives its name, so VolumeUp is told as "volumeup".
  const tell = (key: HidPhysicalKey) =>
    event(SuggestionKind.Action, {
      test: 'physicalButtonsTest',
      action: { name: 'physicalKeyContinue', value: HidPhysicalKey[key].toLowerCase() },
    })
  // The new place gives AskedKey another React key and so a new mount, which is when it reads
  // seconds; both must change together. With a shared time of 40 seconds, a key that ends with 31
  // left hands those 31 to the next one.
  const goOn = (left: number) => {
    setPlace(place + 1)
    setSeconds(timeoutIsPerButton ? testTimeout / 1000 : left)
  }
  const skip = () => done(TestResultCode.Skipped)
  const skipAction = { type: 'normal', id: 'skip', text: strings.testSkipButton, onClick: skip } as const
  // Completes the names of parameters and strings, such as "instructionImageVolumeUp" or
  // "buttonVolumeUp", so the enum's names have to match them.
  const name = key === undefined ? '' : HidPhysicalKey[key]
  return (
    <FullPage background={params.background} className={classes.page}>
      <Markup
        component="div"
        variant="subtitle1"
        className={classes.instructions}
        style={params.background ? { color: '#000' } : {}}
        html={strings[`instruction${name}`] || strings.mainInstructions}
      />
      {key === undefined ? (
        !isOver && <TestCard content={<Waiting className={classes.waiting} />} />
      ) : (
        <AskedKey
          key={key}
          params={params}
          name={name}
          picture={pictureOf(`instructionImage${name}`) ?? pictureOf('instructionImage')}
          successPicture={pictureOf('successImage')}
          seconds={seconds}
          keysLeft={(keys?.length ?? 0) - place}
          isPressed={pressed.has(key)}
          mayBeMissing={params.showNoPhysicalButton && params.showNoPhysicalButtonForKeys.includes(key)}
          onWorks={() => tell(key)}
          onDone={goOn}
          onAsking={setAsking}
          finish={done}
        />
      )}
      <TestSnackbar
        open={allowSkip && !isOver && !isRefused && !isAsking}
        testParams={params}
        message={strings.testSkipButtonHeader}
        action={[skipAction]}
      />
      <TestSnackbar
        open={isRefused}
        type="warning"
        testParams={params}
        message={strings.missingPermissionSnackbarMessage}
        action={[skipAction, { type: 'normal', id: 'retry', text: strings.retryTest, main: true, onClick: retry }]}
      />
      <ResultBar params={params} done={done} result={isOver ? TestResultCode.Pass : undefined} />
    </FullPage>
  )
})

/** The keys to ask for, in order, once the phone has told them and the customer could read what it is about. */
function useKeys({ supportedKeys, instructionWaitTime }: KeyTestParams, vantrel: VantrelInstance) {
  const [keys, setKeys] = useState<HidPhysicalKey[]>()
  const [attempt, setAttempt] = useState(0)
  const [isRefused, setRefused] = useState(false)
  // As an effect event it sees the current supportedKeys, and a new array of them does not make
  // the phone be asked again.
  const take = useEffectEvent((found: FoundKeys, isDescending: boolean) =>
    setKeys(orderKeys(found, supportedKeys, isDescending)),
  )
  useEffect(() => {
    // Clearing the timer can't call back a reading that has begun, so this flag keeps a late
    // answer from changing the state after a retry or an unmount.
    let isGone = false
    // The time for reading the instructions is granted once; a retry asks the phone without delay.
    const wait = attempt === 0 ? instructionWaitTime : 0
    const timer = setTimeout(() => {
      readKeys(vantrel).then(
        ([found, isDescending]) => isGone || take(found, isDescending),
        error => {
          log('The keys could not be read', error)
          if (!isGone) setRefused(true)
        },
      )
    }, wait)
    return () => {
      isGone = true
      clearTimeout(timer)
    }
  }, [vantrel, instructionWaitTime, attempt])
  // The higher attempt runs the effect again. Hiding the refusal first brings back the waiting
  // state until the next answer.
  const retry = () => {
    setRefused(false)
    setAttempt(attempt + 1)
  }
  return { keys, isRefused, retry }
}

async function readKeys(vantrel: VantrelInstance): Promise<[FoundKeys, boolean]> {
  const reading = Promise.all([vantrel.api.hid.getAvailablePhysicalKeys(), isLowerFirst(vantrel)])
  // When timeToTell passes without an answer there is no pair to unpack, so found is undefined and
  // the check below throws. A failure of either reading rejects both.
  const [found, isDescending = true] = (await within(timeToTell, reading)) ?? []
  // Also catches an answer such as an empty object. The error ends up in useKeys, which logs it
  // and offers a retry.
  if (!Array.isArray(found)) throw new Error('The phone does not tell which keys it has')
  return [found, isDescending]
}

/** An iPhone tells a press on a volume key only by the volume, which can't go below nothing. */
async function isLowerFirst({ api }: VantrelInstance): Promise<boolean> {
  // True means descending order, in which VolumeDown comes before VolumeUp.
  if (!isIosOperationalSystem()) return true
  // At volume 0 this is false, so VolumeUp comes first and raises the volume, and the press on
  // VolumeDown after it can be noticed.
  return (await api.audio.getDeviceVolume(AudioOutput.Unknown)) > 0
}

/** The keys that were pressed so far, and a way to add one. Some are pressed before their turn. */
function usePressedKeys(
  keys: HidPhysicalKey[] | undefined,
  current: HidPhysicalKey | undefined,
  vantrel: VantrelInstance,
) {
  const [pressed, setPressed] = useState<ReadonlySet<HidPhysicalKey>>(new Set())
  // Copies the set, because React would not render again for the same object. A key pressed twice
  // is still in it once.
  const press = (key: HidPhysicalKey) => {
    // It is a switch, which may have been moved for other reasons.
    if (key !== Silent || current === Silent) setPressed(known => new Set(known).add(key))
  }
  // Lets the listener see which key is current, which matters for Silent, without subscribing
  // again at each turn.
  const hear = useEffectEvent(press)
  useEffect(() => {
    // Nothing to listen for before the list is there, when it is empty, or once the test is over.
    if (!keys?.length) return
    const listening = vantrel.api.hid.listenToKeyPress(keys, -1, true)
    listening.keyPressed(({ keyName }) => hear(HidPhysicalKey[keyName]))
    // A failure here does not end the test: the countdown goes on and leads to the customer's
    // question.
    listening.promise().catch(error => log('The keys are not heard any more', error))
    // Runs when the keys are done, when the list changes and on unmount, so each subscription is
    // stopped before another begins.
    return () => void listening.callStop()
  }, [vantrel, keys])
  return [pressed, press] as const
}

/**
 * The children don't shrink, so on a low screen the text and the card keep their height instead of
 * being squeezed.
 */
const useStyles = makeStyles({ name: 'PhysicalButtonsTest' })(({ spacing }) => ({
  page: {
    display: 'flex',
    flexDirection: 'column',
    boxSizing: 'border-box',
    padding: `min(${spacing(5)}, 4vh) 0 ${stripRoom}`,
    '& > *': { flexShrink: 0 },
  },
  instructions: { minHeight: spacing(3), padding: spacing(0, 3), textAlign: 'center' },
  waiting: { alignSelf: 'center' },
}))
