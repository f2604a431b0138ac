import type { WebFeature } from '../web-feature.ts'

/** Pages read the phone's system from the browser's name for itself, and can have the phone vibrate. */
export const install: WebFeature = (page, { state }) => {
  const { operatingSystem, softwareVersion, model } = state.current
  const isIos = operatingSystem === 'ios'
  const version = softwareVersion.split('/')[0] ?? ''
  const system = isIos
    ? `iPhone; CPU iPhone OS ${version.replaceAll('.', '_')} like Mac OS X`
    : `Linux; Android ${version}; ${model}`
  const { userAgent } = page.navigator
  Object.defineProperty(page.navigator, 'userAgent', { value: userAgent.replace(/\([^)]*\)/, `(${system})`) })

  if (isIos) Object.defineProperty(page.navigator, 'platform', { value: 'iPhone' })

  let pause: number | undefined
  /** Vibrations and the pauses between them, in milliseconds. */
  function vibrate(pattern: number | readonly number[]): boolean {
    page.clearTimeout(pause)
    const play = ([length = 0, ...rest]: readonly number[], isOn: boolean) => {
      state.change({ vibrating: isOn && length > 0 })
      if (length > 0 || rest.length > 0) pause = page.setTimeout(play, length, rest, !isOn)
    }
    play([pattern].flat(), true)
    return true
  }
  // iPhones leave it to their own apps.
  Object.defineProperty(page.navigator, 'vibrate', { value: isIos ? undefined : vibrate })
}
