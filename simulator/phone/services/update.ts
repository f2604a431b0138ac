/*
 * Reports an app update from the phone's state. Deploying it clears the flag, so the next check
 * finds none, and returns the address to open.
 */
import type { serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'

export const update: Handlers<typeof serviceTables.update> = {
  checkForUpdate: (_, { now }) => ({ hasUpdate: now.appUpdateAvailable }),
  deployUpdate(_, { change }) {
    change({ appUpdateAvailable: false })
    return { url: 'market://details?id=com.kintavo.quillor' }
  },
  trackPid() {},
  redirectToSystemUpdateScreen: (_, { openScreen }) => openScreen('systemUpdate'),
}
