import type { SharedState } from './phone-state.ts'

interface Battery extends EventTarget {
  charging: boolean
  level: number
}

/** Takes over what happens to the browser's window, network and battery. Its storage estimate is made up, so that stays out. */
export async function followBrowser({ change }: SharedState): Promise<void> {
  const followNetwork = () => change({ browserIsOffline: !navigator.onLine })
  for (const event of ['online', 'offline']) addEventListener(event, followNetwork)
  followNetwork()

  document.addEventListener('visibilitychange', () => change({ appInForeground: !document.hidden }))

  // Only changes count, so that the charger stays as it was left on the page.
  const battery = await (navigator as { getBattery?(): Promise<Battery> }).getBattery?.()
  battery?.addEventListener('chargingchange', () => change({ charger: battery.charging ? 'cable' : 'none' }))
  battery?.addEventListener('levelchange', () => change({ batteryLevel: Math.round(battery.level * 100) }))
}
