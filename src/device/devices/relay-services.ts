import { buildClientSet, type ClientSet } from '#native'

/** The services that a phone offers to whoever drives it through a relay room, unless its configuration lists others. */
export const defaultRelayServices = [
  'configuration',
  'device',
  'diagnostics',
  'display',
  'storage',
  'location',
  'connectivity',
  'sensor',
  'camera',
  'host',
  'packageManager',
  'transfer',
  'dataStore',
  'permission',
]

/** Clients of these services that reach nothing until the relay takes their calls over. */
export function buildRelayClientSet(services: string[]): ClientSet {
  return buildClientSet(Object.fromEntries(services.map(name => [name, [{ name: 'null', connectionInfo: {} }]])))
}
