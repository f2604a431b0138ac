import type { RunningJourney } from '../../journey.ts'
import type { PopupConfig } from '../../popups/popup-document.ts'
import { popupFlow } from '../../popups/popup-flow.ts'
import type { HomePass } from '../shell/home-pass.ts'
import { startOverJourneys } from './launch-journey.ts'

/** Offers pop-ups beside a journey, or above the home screen before there is one. They stay away once the journey has ended. */
export function startPopups(
  pass: HomePass,
  popups: PopupConfig[],
  journeyEnd: AbortSignal,
  journey: RunningJourney | undefined,
): void {
  const { home, provider } = pass
  const { device, document, reporter, toolkit } = home
  const { channel } = document
  const startFlow = startOverJourneys(pass)
  const surroundings = { isHook: !journey, journey, journeyEnd, startFlow }
  const input = { popups, device, provider, logger: reporter.logger, channel, ...surroundings }
  const flow = toolkit.flow(popupFlow, input, undefined, { autoStart: false, signal: pass.signal })
  flow.on('actionTrigger', trigger => pass.answerTrigger(trigger))
  const beside = journey ?? pass.currentFlow
  beside?.on('eventTriggered', event => flow.notify('eventTriggered', event))
  flow.on('displayPopup', popup => journey?.notify('displayPopup', popup))
  const ended = () => void pass.neverEmpty()
  flow.then(ended, ended)
  flow.start()
}
