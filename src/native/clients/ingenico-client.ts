import { failedEmitter, type VantrelEmitter } from '../emitter.ts'
import { clientOf } from '../service-client.ts'
import { ingenico } from '../services/ingenico.ts'

const { displayMessage, ...requests } = ingenico.requests

export class IngenicoClient extends clientOf({ ...ingenico, requests }) {
  displayMessage(messagesArr: string[]): VantrelEmitter<void> {
    if (messagesArr) return this.send(displayMessage, messagesArr)
    return failedEmitter(new Error(`[Ingenico Client] Error: Messages array (${messagesArr}) is invalid`))
  }
}
