/*
 * Plays one tone of a given pitch, loudness and side while a countdown of the same length runs
 * beside it. The result comes from the countdown reaching 0, not from the tone, and it is Pass.
 */
import { Typography } from '@mui/material'
import { TestResultCode } from '#shared'
import { defineTest } from '../../registry/define-test.ts'
import {
  FullPage,
  openToneGenerator,
  ProgressContainer,
  useCountdown,
  useProcedure,
  useSharedTestStyles,
} from '../../widgets/index.ts'

/**
 * Numbered from 0, so Right arrives as 0. The order is part of the params, and Channel[channel]
 * turns the number back into its name for the page.
 */
export enum Channel {
  Right,
  Left,
  Both,
}

const defaultParams = {
  /** In Hertz. */
  frequency: 700,
  durationMs: 10_000,
  /** 0 is as loud as a page can be. */
  decibels: 0,
  channel: Channel.Both,
}

/** Plays a tone for something else to hear. */
export const SoundGenerator = defineTest({ defaultParams }, ({ params, done }) => {
  const { frequency, decibels, channel, durationMs } = params
  const { classes } = useSharedTestStyles()
  useProcedure(signal => {
    // From -1 for left to 1 for right; 0 is the middle and sounds on both.
    const side = channel === Channel.Left ? -1 : channel === Channel.Right ? 1 : 0
    return openToneGenerator(signal).play({ frequency, length: durationMs, volume: decibels, side })
  })
  const left = useCountdown(durationMs / 1000, left => left <= 0 && done(TestResultCode.Pass), {
    measures: true,
  })
  return (
    <FullPage background="#fff">
      <div className={classes.screenContainer} style={{ color: '#000' }}>
        <Typography component="h1" variant="h2" gutterBottom>
          Sound Generator
        </Typography>
        {[`Frequency: ${frequency}`, `Decibels: ${decibels}`, `Channel: ${Channel[channel]}`].map(text => (
          <Typography key={text} component="h2" variant="h4">
            {text}
          </Typography>
        ))}
      </div>
      {left > 0 && <ProgressContainer seconds={left} />}
    </FullPage>
  )
})
