import type { JourneyFamily } from '../flow-registry.ts'

const connectFromDevice = async () => (await import('./remote-help/connect-from-device-flow.ts')).connectFromDevice

export const journeys: JourneyFamily = {
  home: { connectFromDevice },
  remoteConnection: { 'vyd-remote-connection': connectFromDevice },
  hooks: { connectFromDevice },
}
