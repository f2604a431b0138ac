/*
 * Tells the computer which ports and devices it has, once as a tree and then as events for each
 * change until the caller stops.
 */
import type { serviceTables } from '#native/services'
import type { Handlers } from '../../phone/handlers.ts'
import { portTree, watchPorts } from '../cables.ts'

export const pdm: Handlers<typeof serviceTables.pdm> = {
  getTree: () => ({ tree: { root: portTree() } }),
  async monitor(_, { fire, stopped }) {
    const stop = watchPorts(change => fire('event', change))
    await stopped()
    // Otherwise the watcher would keep firing for an ended call.
    stop()
  },
  registerProtocolHandler() {
    throw new Error('Nothing on this computer speaks another protocol')
  },
  deviceByInstancePath: () => undefined,
  deviceProtocolNotification() {},
  forceDefaultDevice: () => undefined,
}
