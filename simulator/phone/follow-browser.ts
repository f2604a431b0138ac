import type { SharedState } from './phone-state.ts'

interface Battery extends EventTarget {
  charging: boolean
  level: number
}

/** Takes over what happens to the browser's window, network and battery. Its storage estimate is made up, so that stays out. */
export async function followBrowser(state: SharedState): Promise<void> {
  const { change } = state
  const followNetwork = () => change({ browserIsOffline: !navigator.onLine })
  for (const event of ['online', 'offline']) addEventListener(event, followNetwork)
  followNetwork()

  document.addEventListener('visibilitychange', () => change({ appInForeground: !document.hidden }))

  // Only differences count, so that the battery and the charger stay as they were left on the page.
  const battery = await (navigator as { getBattery?(): Promise<Battery> }).getBattery?.()
  battery?.addEventListener('chargingchange', () => change({ charger: battery.charging ? 'cable' : 'none' }))
  let last = battery?.level ?? 0
  battery?.addEventListener('levelchange', () => {
    const level = state.current.batteryLevel + Math.round((battery.level - last) * 100)
    last = battery.level
    change({ batteryLevel: Math.min(Math.max(level, 1), 100) })
  })
}
