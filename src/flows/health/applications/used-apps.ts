import type { Device } from '#device'
import type { UsedApp } from '#native'
import { readOr } from '../../toolkit/index.ts'
import { phone } from '../settings/reading.ts'

const day = 24 * 60 * 60 * 1000

type SizedApp = UsedApp & { size: number }

/**
 * The apps that the customer could do without, largest first, by whether they were used within the last days: 90 where nothing else
 * is said. Those of which the phone does not know as much are left out, and so is this one.
 */
export async function readUsedApps(device: Device, recentUsedThreshold = 90) {
  const { packageManager, storage } = phone(device)
  const [apps, own] = await Promise.all([
    storage.getLastUsedAppsList(),
    readOr(undefined, () => packageManager.getPackageName()),
  ])
  const known = apps
    .filter((app): app is SizedApp => Boolean(app.size) && app.lastUsed >= 0 && app.packageName !== own)
    .toSorted((one, other) => other.size - one.size)
  const isUnused = ({ lastUsed }: UsedApp) => Date.now() - lastUsed >= recentUsedThreshold * day
  return { unused: known.filter(isUnused), recent: known.filter(app => !isUnused(app)) }
}
