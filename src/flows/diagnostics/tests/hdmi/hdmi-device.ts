import { apiRoot, type Device } from '#device'
import { debugLog } from '#shared'

const log = debugLog('qor:apps:diagnostics:testTypeHandlers')

/** The sockets of the test kit. */
const hdmiKitPortTable = {
  1: {
    address: 'root',
    children: [
      { address: 1, instanceIds: [{ address: 1, instanceId: 'HDMI-1', label: 'hdmi1' }] },
      { address: 2, instanceIds: [{ address: 2, instanceId: 'defaultHDMI', label: 'DefaultHDMI' }] },
    ],
  },
}

/** The next television that is plugged into the test kit. */
export async function waitForHdmiKitDevice(isOver: Promise<unknown>): Promise<Device | undefined> {
  const { deviceManager } = apiRoot.api
  const kit = (await deviceManager.getByMapping(hdmiKitPortTable)).getKit(1, false)
  const monitor = kit.monitor({ skipRemoteSession: true })
  monitor.removed(({ portId }) => log('%s left the HDMI kit', portId))
  const device = await Promise.race([
    new Promise<Device>(resolve => void monitor.added(resolve)),
    isOver.then(() => undefined),
  ])
  monitor.callStop()
  return device
}
