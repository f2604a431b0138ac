import type { PopupConfig } from '../../popups/popup-document.ts'
import { popupFlow } from '../../popups/popup-flow.ts'
import type { HomePass } from '../shell/home-pass.ts'

/** Offers pop-ups above the home screen, or beside a journey that shows them itself. */
export function startPopups(pass: HomePass, popups: PopupConfig[], isHook: boolean): void {
  const { home, provider, currentFlow } = pass
  const { device, document, reporter, toolkit } = home
  const input = { popups, device, provider, logger: reporter.logger, channel: document.channel, isHook }
  const flow = toolkit.flow(popupFlow, input, undefined, { autoStart: false, signal: pass.signal })
  flow.on('actionTrigger', trigger => pass.answerTrigger(trigger))
  currentFlow?.on('eventTriggered', event => flow.notify('eventTriggered', event))
  if (currentFlow) flow.on('displayPopup', popup => pass.currentFlow?.notify('displayPopup', popup))
  flow.start()
}
