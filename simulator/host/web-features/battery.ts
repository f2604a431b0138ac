/*
 * Replaces the page's battery with one that reads the phone's state at each access, and tells the
 * page when that state changes.
 */
import type { WebFeature } from '../web-feature.ts'

/** What pages can read of the battery is that of the phone. */
export const install: WebFeature = (page, { state }) => {
  // Pages on an iPhone can't.
  if (state.current.operatingSystem === 'ios') return Reflect.deleteProperty(page.Navigator.prototype, 'getBattery')
  // Made with the page's own classes, so that instanceof holds there.
  const battery = new page.EventTarget()
  Object.defineProperties(battery, {
    charging: { get: () => state.current.charger !== 'none' },
    level: { get: () => state.current.batteryLevel / 100 },
  })
  let last = { ...state.current }
  const stopListening = state.listen(now => {
    // Only plugging in or out counts; a change from one charger to another raises no event.
    if ((now.charger === 'none') !== (last.charger === 'none')) battery.dispatchEvent(new page.Event('chargingchange'))
    if (now.batteryLevel !== last.batteryLevel) battery.dispatchEvent(new page.Event('levelchange'))
    last = now
  })
  page.addEventListener('pagehide', stopListening)
  Object.defineProperty(page.navigator, 'getBattery', { value: async () => battery })
}
