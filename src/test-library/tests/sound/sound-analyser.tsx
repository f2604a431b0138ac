/*
 * Opens the microphone and watches how loud one frequency is until it is loud enough or the time
 * is up. A procedure builds the audio graph, leaves the analyser node in a ref and then sets the
 * sample rate, which is both shown and used as the sign that listening has begun. From there the
 * countdown reads the node, shows the readings and decides between Pass and Fail.
 */
import { Typography } from '@mui/material'
import { useRef, useState } from 'react'
import { openMedia, TestResultCode, unlessAborted, whenAborted } from '#shared'
import { defineTest } from '../../registry/define-test.ts'
import {
  FullPage,
  getMediaDevices,
  ProgressContainer,
  ResultBar,
  useCountdown,
  useIsAway,
  useProcedure,
  useSharedTestStyles,
} from '../../widgets/index.ts'

const defaultParams = {
  /** What is more silent is not heard, in decibels. */
  filterBackgroundNoiseLevel: -80,
  /** In Hertz. */
  frequencyToDetect: 700,
  /** In milliseconds. */
  timeout: 10_000,
  /** Readings are below 0. */
  minimumDecibelToPass: -50,
}

const fftSize = 2048

/** Listens for a tone that something else plays. */
export const SoundAnalyser = defineTest({ defaultParams }, ({ params, done }) => {
  const { classes } = useSharedTestStyles()
  const analyser = useRef<AnalyserNode>(undefined)
  const [sampleRate, setSampleRate] = useState(0)
  const [measurements, setMeasurements] = useState<number[]>([])
  const [result, setResult] = useState<TestResultCode>()

  const isAway = useIsAway()
  const isListening = sampleRate > 0 && result === undefined
  useProcedure(
    async signal => {
      setSampleRate(0)
      const context = new AudioContext()
      // Registered before the first await, so an abort while the microphone is still opening
      // closes the context too.
      whenAborted(signal, () => void context.close())
      const opening = openMedia({ audio: true, video: false }, signal, getMediaDevices())
      const source = context.createMediaStreamSource(await unlessAborted(signal, opening))
      // The upper bound has to stay above whatever is asked for.
      const minDecibels = Math.min(params.filterBackgroundNoiseLevel, -1)
      analyser.current = new AnalyserNode(context, { fftSize, minDecibels, maxDecibels: 0 })
      // Nothing leads on to the context's destination, so the microphone is not played back.
      source.connect(analyser.current)
      // Comes last, since it starts the countdown, which reads the analyser from the ref.
      setSampleRate(context.sampleRate)
    },
    result !== undefined || (isListening && isAway) ? null : 0,
  )

  const seconds = params.timeout / 1000
  const left = useCountdown(isListening ? seconds : undefined, left => {
    const readings = analyser.current ? readAround(analyser.current, params.frequencyToDetect) : []
    setMeasurements(readings)
    // Pass is looked at first, so the last reading can still pass with 0 seconds left. With the
    // defaults, a reading of exactly -50 is not enough.
    if (readings.some(reading => reading > params.minimumDecibelToPass)) setResult(TestResultCode.Pass)
    else if (left <= 0) setResult(TestResultCode.Fail)
  })
  return (
    <FullPage background="#fff">
      <div className={classes.screenContainer} style={{ color: '#000' }}>
        <Typography component="h1" variant="h2" gutterBottom>
          Sound Analyzer
        </Typography>
        <Typography component="h2" variant="h4">
          Sample rate: {sampleRate}
        </Typography>
        <Typography component="h2" variant="h4">
          Readings:
        </Typography>
        <pre>{JSON.stringify(measurements, null, 2)}</pre>
      </div>
      {isListening && left > 0 && <ProgressContainer seconds={left} />}
      <ResultBar params={params} done={done} result={result} />
    </FullPage>
  )
})

/** How loud that frequency and its neighbours are, in decibels. */
function readAround(analyser: AnalyserNode, frequency: number): number[] {
  const bins = new Float32Array(analyser.frequencyBinCount)
  analyser.getFloatFrequencyData(bins)
  // At 48000 Hz a bin is 48000 / 2048 = 23.4 Hz wide, so 700 Hz falls at 29.87 and gives bin 30;
  // bins 29 to 31 are returned.
  const target = Math.round(frequency / (analyser.context.sampleRate / fftSize))
  // Without the lower bound, bin 0 would start the slice at -1, which counts from the end and
  // leaves it empty.
  return [...bins.slice(Math.max(target - 1, 0), target + 2)]
}
