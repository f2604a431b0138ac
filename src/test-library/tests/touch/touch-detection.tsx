import { makeStyles } from 'tss-react/mui'
import { TestResultCode } from '#shared'
import { defineTest } from '../../registry/define-test.ts'
import { centredAt, FullPage, ProgressContainer, useCountdown, useFingers } from '../../widgets/index.ts'

const defaultParams = {
  backgroundColor: 'white',
  pointColor: 'red',
  /** Its middle, in percent of the page. */
  pointCoordinates: { x: 50, y: 50 },
  /** In pixels. */
  pointSize: { width: 50, height: 50 },
  /** In milliseconds. */
  timeoutMs: 10_000,
  /** How far off a touch may be, in percent of each coordinate. */
  deviationPercent: 5,
}

/** One touch decides: on the point where the finger leaves it, or beside it. */
export const TouchDetection = defineTest({ defaultParams, isFullScreen: true }, ({ params, done }) => {
  const { pointCoordinates, pointSize, deviationPercent } = params
  const { classes } = useStyles()
  const leftTime = useCountdown(params.timeoutMs / 1000, left => left < 0 && done(TestResultCode.Fail))
  const isNear = (place: number, wanted: number) => Math.abs(place - wanted) <= (wanted * deviationPercent) / 100
  const surface = useFingers(({ kind, path: [finger] }) => {
    if (kind !== 'up' || !finger) return
    const isHit =
      isNear((finger.x / window.innerWidth) * 100, pointCoordinates.x) &&
      isNear((finger.y / window.innerHeight) * 100, pointCoordinates.y)
    done(isHit ? TestResultCode.Pass : TestResultCode.Fail)
  })
  return (
    <FullPage background={params.backgroundColor}>
      <div {...surface} className={classes.surface}>
        <div
          className={classes.point}
          style={{
            ...pointSize,
            ...centredAt(`${pointCoordinates.x}%`, `${pointCoordinates.y}%`),
            background: params.pointColor,
          }}
        />
      </div>
      {leftTime > 0 && <ProgressContainer seconds={leftTime} />}
    </FullPage>
  )
})

const useStyles = makeStyles({ name: 'TouchDetection' })({
  surface: { position: 'absolute', inset: 0 },
  point: { width: 50, height: 50, borderRadius: 32 },
})
