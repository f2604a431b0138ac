import { Button, Typography } from '@mui/material'
import { useEffectEvent, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { VantrelInstance } from '#device'
import { debugLog, TestResultCode } from '#shared'
import { Markup } from '#views/widgets'
import { defineTest } from '../../registry/define-test.ts'
import {
  FullPage,
  Image,
  imageResources,
  log,
  ProgressContainer,
  ProgressContainerV2,
  ResultBar,
  TimingCaption,
  useCountdown,
  useProcedure,
  useSharedTestStyles,
} from '../../widgets/index.ts'
import { pretended } from './pretended-battery.ts'
import { isCharging, readBattery, watchCharging } from './watch-charging.ts'

const defaultParams = {
  /** In milliseconds. */
  chargingValidationTimeout: 30_000,
  allowSkip: true,
  stopwatchIcon: imageResources.stopwatch,
  lostConnectionIcon: './images/tests/unplugged.svg',
  testIcon: './images/tests/charging.svg',
  background: '#fff',
  strings: {
    testTitle: 'Keep device <strong>plugged</strong> in',
    testDescription: 'while we check it’s functionality...',
    lostConnectionTitle: '<strong>Connection</strong> lost!',
    lostConnectionDescription: 'Please connect your device to charger <br /> to proceed with the test',
    timingCaption: 'About 30 sec',
    testSkipButton: 'Skip',
  },
}

/** The phone has to charge when the time is up, or again after it was unplugged. */
export const ChargingTestV2 = defineTest({ defaultParams }, ({ params, vantrel, done }) => {
  const { strings, allowSkip } = params
  const { classes } = useStyles()
  const [result, setResult] = useState<TestResultCode>()
  const { leftTime, hasDischarged } = useCharger({
    vantrel,
    seconds: params.chargingValidationTimeout / 1000,
    tell: chargingLog,
    onReconnected: () => done(TestResultCode.Pass),
    onTimeUp: charges => setResult(charges ? TestResultCode.Pass : TestResultCode.Fail),
  })
  const isRunning = result === undefined
  return (
    <FullPage background={params.background} className={classes.page}>
      {isRunning && (
        <div className={classes.content} aria-live="polite">
          <Image
            src={hasDischarged ? params.lostConnectionIcon : params.testIcon || imageResources.autoTestBackground}
            className={classes.picture}
          />
          <Markup
            component="h1"
            className={classes.title}
            html={hasDischarged ? strings.lostConnectionTitle : strings.testTitle}
          />
          <Markup
            component="p"
            className={classes.description}
            html={hasDischarged ? strings.lostConnectionDescription : strings.testDescription}
          />
          {strings.timingCaption && !hasDischarged && (
            <TimingCaption text={strings.timingCaption} icon={params.stopwatchIcon} />
          )}
        </div>
      )}
      <ProgressContainerV2 seconds={leftTime} showTimer={isRunning && leftTime > 0} />
      {allowSkip && (
        <Button className={classes.skip} onClick={() => done(TestResultCode.Skipped)}>
          {strings.testSkipButton}
        </Button>
      )}
      <ResultBar params={params} done={done} result={result} isSilent={false} />
    </FullPage>
  )
})

/** What developers see of a charger: only one that is taken away and put back passes. */
export const WirelessCharging = defineTest(
  { defaultParams: { chargingValidationTimeout: defaultParams.chargingValidationTimeout } },
  ({ params, vantrel, done }) => {
    const { classes } = useSharedTestStyles()
    const { leftTime, charges, hasDischarged } = useCharger({
      vantrel,
      seconds: params.chargingValidationTimeout / 1000,
      tell: (...line) => console.log(...line),
      onReconnected: () => done(TestResultCode.Pass),
      onTimeUp: () => done(TestResultCode.Fail),
    })
    return (
      <FullPage background="#fff">
        <div className={classes.screenContainer} style={{ color: '#000' }}>
          <Typography component="h1" variant="h2" gutterBottom>
            Charging Test
          </Typography>
          {[`Charging: ${charges}`, `Discharging occurred: ${hasDischarged}`].map(text => (
            <Typography key={text} component="h2" variant="h4">
              {text}
            </Typography>
          ))}
          <Typography component="h3" variant="h5">
            Listener: true
          </Typography>
        </div>
        {leftTime > 0 && <ProgressContainer seconds={leftTime} />}
      </FullPage>
    )
  },
)

const chargingLog = debugLog('qor:qorbackoffice:hooks:configuration:useConfiguration')

interface ChargerWatch {
  vantrel: VantrelInstance
  seconds: number
  tell(...line: unknown[]): void
  /** The phone charges again after it had stopped. */
  onReconnected(): void
  onTimeUp(charges: boolean): void
}

function useCharger({ vantrel, seconds, tell, onReconnected, onTimeUp }: ChargerWatch) {
  const [charges, setCharging] = useState(false)
  const [hasDischarged, setDischarged] = useState(false)
  const [isOver, setOver] = useState(false)
  const change = useEffectEvent((now: boolean, isFirst: boolean) => {
    if (isFirst) tell('initial charging state:', now)
    else tell(now ? 'charging' : 'discharging')
    setCharging(now)
    if (!isFirst && !now) setDischarged(true)
    if (now && hasDischarged) onReconnected()
  })
  useProcedure(
    async signal => {
      const read = async () => pretended.forCharging()?.isConnected ?? isCharging(await readBattery(vantrel))
      // Without the phone's word, the last one holds.
      await watchCharging(read, signal, change).catch(error => log('The charger is not watched any more', error))
    },
    isOver ? null : 0,
  )
  const leftTime = useCountdown(isOver ? undefined : seconds, left => {
    if (left >= 0) return
    setOver(true)
    onTimeUp(charges)
  })
  return { charges, hasDischarged, leftTime }
}

const useStyles = makeStyles({ name: 'ChargingTestV2' })(({ spacing }) => ({
  page: { display: 'grid', placeItems: 'center', boxSizing: 'border-box', padding: spacing(2, 3, 14), color: '#000' },
  content: { display: 'flex', flexDirection: 'column', alignItems: 'center', textAlign: 'center' },
  picture: { width: 190, height: 'min(190px, 25vh)', objectFit: 'contain' },
  title: { margin: spacing(3, 0, 1), fontSize: '1.75rem', fontWeight: 400 },
  description: { margin: 0, fontSize: '1.0625rem' },
  skip: { position: 'absolute', bottom: 50, fontSize: '0.9375rem', color: '#352FB0', textTransform: 'none' },
}))
