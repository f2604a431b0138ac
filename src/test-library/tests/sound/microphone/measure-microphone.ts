import { openMedia, sleep, whenAborted } from '#shared'

interface Measuring {
  devices: MediaDevices
  /** Nothing stands for the one that the phone takes by itself. */
  deviceId: string | undefined
  /** The level that is enough. */
  enough: number
  /** In milliseconds. */
  timeLimit: number | undefined
  isPlayedBack: boolean
  /** Phones differ in which of the two they want first: the stream or what reads it. */
  isStreamFirst: boolean
  onReading(level: number, timeLeft: number | undefined): void
}

/** Between two readings, in milliseconds. */
const pause = 100

/** Opens a microphone until it has heard enough, or until its time is up. Tells whether it has. */
export async function measureMicrophone(measuring: Measuring, signal: AbortSignal): Promise<boolean> {
  const { devices, deviceId, enough, timeLimit, isPlayedBack, isStreamFirst, onReading } = measuring
  const over = new AbortController()
  const forget = whenAborted(signal, () => over.abort())
  try {
    const audio = { echoCancellation: false, ...(deviceId && { deviceId }) }
    const early = isStreamFirst ? undefined : openContext(over.signal)
    const stream = await openMedia({ audio, video: false }, over.signal, devices)
    const context = early ?? openContext(over.signal)
    const source = context.createMediaStreamSource(stream)
    const analyser = new AnalyserNode(context, {
      fftSize: 512,
      minDecibels: -127,
      maxDecibels: 0,
      smoothingTimeConstant: 0.4,
    })
    source.connect(analyser)
    if (isPlayedBack) source.connect(context.destination)
    const reading = new Uint8Array(analyser.frequencyBinCount)
    for (let timeLeft = timeLimit; !signal.aborted && (timeLeft === undefined || timeLeft > 0); ) {
      analyser.getByteFrequencyData(reading)
      const level = (100 * reading.reduce((sum, value) => sum + value, 0)) / reading.length / 127
      onReading(level, timeLeft)
      if (level >= enough) return true
      await sleep(pause, signal)
      if (timeLeft !== undefined) timeLeft -= pause
    }
    return false
  } finally {
    forget()
    over.abort()
  }
}

function openContext(signal: AbortSignal): AudioContext {
  const context = new AudioContext()
  whenAborted(signal, () => void context.close())
  void context.resume()
  return context
}
