import type { Device } from '#device'
import { DeviceQueryField as Fact } from '#shared'

type LockState = 'enabled' | 'disabled' | 'unavailable'

/** Whether the phone belongs to a company that manages it, by the manager's software. */
export type DeviceAdminState = { [Manager in 'googleEnterprise' | 'knox']?: 'enabled' | 'disabled' }

/** What keeps others from using the phone: the locks of its platform and its maker. */
export interface DeviceLocks {
  fmip?: LockState
  frp?: LockState
  samsungReactivation?: LockState
  mdm?: DeviceAdminState
}

export async function readLocks(device: Device, os: string, make: string): Promise<DeviceLocks> {
  const platform = os.toLowerCase()
  if (platform === 'ios') {
    const { [Fact.AppleFMIPEnabled]: fmip } = await device.query([Fact.AppleFMIPEnabled])
    return { fmip: lockState(fmip) }
  }
  if (platform !== 'android') return {}
  const samsungFacts = isSamsung(make) ? [Fact.SamsungReactivationLockEnabled] : []
  const [facts, mdm] = await Promise.all([
    device.query([Fact.GoogleFRPEnabled, ...samsungFacts]),
    getDeviceAdminState(device, os, make),
  ])
  return {
    frp: lockState(facts[Fact.GoogleFRPEnabled]),
    mdm,
    ...(isSamsung(make) && { samsungReactivation: lockState(facts[Fact.SamsungReactivationLockEnabled]) }),
  }
}

export async function getDeviceAdminState(device: Device, os: string, make: string): Promise<DeviceAdminState> {
  if (os.toLowerCase() !== 'android') return {}
  const stateOf = async (packageName: string) => {
    const { packageManager } = device.api.qorFramework.vantrel.api
    const isManaged = device.isVirtual() || (await packageManager.isAdminEnabled(packageName))
    return isManaged ? 'enabled' : 'disabled'
  }
  const [googleEnterprise, knox] = await Promise.all([
    stateOf('com.google.android.apps.enterprise'),
    isSamsung(make) ? stateOf('knox') : undefined,
  ])
  return { googleEnterprise, ...(knox && { knox }) }
}

function isSamsung(make: string): boolean {
  return make.toLowerCase() === 'samsung'
}

function lockState(isEnabled: unknown): LockState {
  if (typeof isEnabled !== 'boolean') return 'unavailable'
  return isEnabled ? 'enabled' : 'disabled'
}
