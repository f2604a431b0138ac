import { generateGuid } from '#shared'
import { emitterCoroutine, type VantrelEmitter } from '../emitter.ts'
import { clientOf } from '../service-client.ts'
import { adb } from '../services/adb.ts'

const { closePIMSession, ...requests } = adb.requests

export class AdbClient extends clientOf({ ...adb, requests }) {
  /**
   * Lets the procedure write contacts in one session, and closes the session when it is through. A procedure that fails
   * is logged and its session closed all the same.
   */
  startPIMSession(deviceHandle: string, procedure: (session: PimSession) => Promise<unknown>): VantrelEmitter<void> {
    const sessionHandle = generateGuid()
    const session: PimSession = {
      writeContacts: (contacts, isDeferred, clientHandle) =>
        this.writeContacts(sessionHandle, deviceHandle, contacts, isDeferred, clientHandle),
    }
    return emitterCoroutine(async () => {
      try {
        await procedure(session)
      } catch (error) {
        this.debugLog('pim session failed: %s', error instanceof Error ? error.message : JSON.stringify(error))
      }
      await this.send(closePIMSession, sessionHandle).promise()
    })
  }

  /** Does nothing: `startPIMSession` closes its own session. */
  closePIMSession(_sessionHandle: string): void {}
}

export interface PimSession {
  writeContacts(contacts: unknown, isDeferred?: boolean, clientHandle?: string): VantrelEmitter
}
