/*
 * Tells the app about the phone and the framework it runs on, partly from the phone's state and
 * partly from fixed values.
 */
import type { serviceTables } from '#native/services'
import { generateGuid } from '#shared'
import type { Handlers } from '../handlers.ts'

/**
 * Made once as the module loads, so phones created from it share this session id, while
 * frameworkId comes from each phone's state.
 */
const frameworkSessionId = generateGuid()

export const host: Handlers<typeof serviceTables.host> = {
  getFrameworkInfo: (_, { now }) => ({ frameworkId: now.frameworkId, frameworkSessionId, version: '10.2.3.4567' }),
  getIdentifiers: (_, { now }) => ({ account: ['kintavo', 'digital', 'ondevice'], device: [now.operatingSystem] }),
  getLocale: (_, { now }) => ({ language: now.language, region: now.region }),
  getPath: ({ path }) => `/data/quillor/${path}`,
  writeSystemLog: ({ msg }) => console.info(msg),
  // The address is empty while Wi-Fi is off, and otherwise matches getHostIp in netManager.
  getNetworkDetails: (_, { now }) => ({ hostName: now.friendlyName, ipAddress: now.wifi ? '192.168.1.23' : '' }),
  getApplication: (_, { now }) => now.application,
  setApplication: ({ application }, { change }) => change({ application }),
  openBrowser: ({ url }, { openAddress }) => openAddress(url),
  getHostName: (_, { now }) => now.friendlyName,
}
