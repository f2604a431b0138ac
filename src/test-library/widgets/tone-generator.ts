import { sleep, whenAborted } from '#shared'

interface Tone {
  /** In Hertz. */
  frequency: number
  /** In milliseconds. */
  length: number
  /** In decibels. 0 is as loud as a page can be. */
  volume: number
  /** -1 for the left speaker alone, 1 for the right one. */
  side?: number
}

/** Plays tones through the page's own sound, one at a time, until the signal aborts. */
export function openToneGenerator(signal: AbortSignal) {
  const context = new AudioContext()
  whenAborted(signal, () => void context.close())
  return {
    play({ frequency, length, volume, side = 0 }: Tone): Promise<void> {
      void context.resume()
      const tone = new OscillatorNode(context, { frequency })
      const gain = new GainNode(context, { gain: 0 })
      tone
        .connect(gain)
        .connect(new StereoPannerNode(context, { pan: side }))
        .connect(context.destination)
      // A tone that begins or ends at once clicks.
      const [start, end] = [context.currentTime, context.currentTime + length / 1000]
      const loudness = Math.min(10 ** (volume / 20), 1)
      gain.gain.setTargetAtTime(loudness, start, 0.005)
      gain.gain.setTargetAtTime(0, end - 0.02, 0.005)
      tone.start(start)
      tone.stop(end)
      return sleep(length, signal)
    },
  }
}
