/*
 * Asks for a press on one key while a countdown runs. The parent keeps the set of pressed keys and
 * passes isPressed, while this component keeps the countdown, the question that follows it and the
 * customer's word that the key is missing. A press or that word leads to onWorks, then to onDone
 * once the success picture has had its time; the question can also end the whole test through
 * finish. The state starts afresh only with a new mount, so the parent has to give each phone key
 * its own React key.
 */
import { Button, Typography } from '@mui/material'
import { useEffect, useEffectEvent, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { TestResultCode } from '#shared'
import { useTimeout } from '#views/widgets'
import type { TestParams } from '../../registry/test-params.ts'
import { Image, ProgressContainer, TestCard, TestSnackbar, useCountdown } from '../../widgets/index.ts'
import type { KeyTestParams } from './physical-buttons-test.tsx'

interface AskedKeyProps {
  params: TestParams<KeyTestParams>
  /** As configuration names it: "VolumeUp". */
  name: string
  picture: string | undefined
  successPicture: string | undefined
  /**
   * Read at mount as the start of the countdown; a later change has no effect.
   */
  seconds: number
  /** With this one. */
  keysLeft: number
  /**
   * Can be true from the first render, when the key was pressed before its turn. The key is then
   * done without a countdown.
   */
  isPressed: boolean
  /** The customer can say that the phone has no such key. */
  mayBeMissing: boolean
  /**
   * Called for a key that the customer calls missing too, not just for one that was heard.
   */
  onWorks(): void
  /** The next one's turn, with the seconds that this one has left. */
  onDone(secondsLeft: number): void
  /** Says whether the customer is asked for more time. */
  onAsking(isAsking: boolean): void
  finish(result: TestResultCode): void
}

/** Waits for a press on one key. When the time is up, the customer says how to go on. */
export function AskedKey(props: AskedKeyProps) {
  const { params, name, picture, successPicture, keysLeft, isPressed, mayBeMissing, onAsking, finish } = props
  const { strings, testTimeout, allowSkip, successImageShowLength } = params
  const { classes } = useStyles()
  const [seconds, setSeconds] = useState(props.seconds)
  const [isAsking, setAsking] = useState(false)
  const [isMissing, setMissing] = useState(false)
  // A press that comes while the question is open counts once the question is closed, so the
  // question does not vanish before it is answered.
  const isDone = (isPressed || isMissing) && !isAsking
  const leftTime = useCountdown(isDone || isAsking ? undefined : seconds, left => left <= 0 && ask(true))

  function ask(isWanted: boolean): void {
    setAsking(isWanted)
    onAsking(isWanted)
  }
  // Grants the full testTimeout even where the keys share one time: 40000 gives 40 seconds. If the
  // key was heard meanwhile, closing the question makes isDone true instead.
  function goOn(): void {
    setSeconds(testTimeout / 1000)
    ask(false)
  }
  // Reads the newest onWorks without being a dependency, so a parent that renders again with a new
  // function does not get the same key reported twice.
  const report = useEffectEvent(() => props.onWorks())
  useEffect(() => {
    if (isDone) report()
  }, [isDone])
  // A missing key has no success to show, so its turn ends without that delay.
  useTimeout(() => props.onDone(leftTime), isDone ? (isMissing ? 0 : successImageShowLength) : undefined)

  const isCelebrating = isDone && !isMissing && successImageShowLength > 0
  return (
    <>
      <TestCard
        content={
          <div className={classes.content} aria-live="polite">
            <Image
              key={String(isCelebrating)}
              src={isCelebrating ? successPicture : picture}
              loop={!isCelebrating}
              className={classes.picture}
            />
            {isCelebrating ? (
              <Typography variant="h4" component="p" color="success">
                {strings.buttonSuccessText}
              </Typography>
            ) : (
              <div>
                {params.showKeysLeftCount && (
                  <Typography>
                    {keysLeft} - {strings.buttonsLeft}
                  </Typography>
                )}
                <Typography variant="h4" component="h1">
                  {strings[`button${name}`]}
                </Typography>
              </div>
            )}
          </div>
        }
      />
      {mayBeMissing && !isDone && !isAsking && (
        <Button variant="contained" className={classes.noButton} onClick={() => setMissing(true)}>
          {strings.buttonNoPhysicalButton}
        </Button>
      )}
      {!isDone && !isAsking && <ProgressContainer seconds={leftTime} aboveOffer={allowSkip} />}
      <TestSnackbar
        open={isAsking}
        type="warning"
        testParams={params}
        message={strings.timeoutMessage.replaceAll('\n', '<br>')}
        action={[
          {
            type: 'normal',
            id: 'continue',
            text: strings.retryTest,
            onClick: goOn,
          },
          {
            type: 'normal',
            id: 'fail',
            text: strings.userDoneButton,
            main: true,
            // Nobody saw that the key was heard meanwhile.
            onClick: isPressed ? goOn : () => finish(TestResultCode.Fail),
          },
          {
            type: 'normal',
            id: 'skip',
            text: strings.testSkipButton,
            onClick: () => finish(TestResultCode.Skipped),
          },
        ]}
      />
    </>
  )
}

/**
 * The picture shrinks with the screen: at a height of 480px, 25vh makes it 120px high, and from
 * 800px on it has its full 200px.
 */
const useStyles = makeStyles()(({ spacing }) => ({
  content: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing(2),
    textAlign: 'center',
    /** The key's name stays in sight on phones that lie on their side. */
    '@media (max-height: 480px)': { flexDirection: 'row' },
  },
  /** Keeps its place while an animation loads. */
  picture: { width: 200, height: 'min(200px, 25vh)', objectFit: 'contain' },
  noButton: { alignSelf: 'center', flexShrink: 0, textTransform: 'none' },
}))
