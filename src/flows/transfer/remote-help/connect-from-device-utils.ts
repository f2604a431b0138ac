import { apiRoot } from '#device'
import { RemoteConnectionMethod, RemoteConnectionState as State, sleep, within } from '#shared'
import type { JourneyToolkit } from '../../journey.ts'
import { loadDomainConfiguration, readOr } from '../../toolkit/index.ts'
import { createRelayHelper, type RelayHelper } from '../relay/relay-helper.ts'
import { connectFromDeviceDocument } from './connect-from-device-document.ts'
import { createConnectionInputs } from './connection-inputs.ts'

const second = 1000
/** How long the other side may take to greet this phone after its code was entered. */
const greetingTime = 15 * second

/** The connection outlasts the journey: an expert goes on working while the customer looks elsewhere in the app. */
const line: { helper?: RelayHelper; connectionState: State } = { connectionState: State.Pending }

export type ConnectFromDeviceUtils = Awaited<ReturnType<typeof createConnectFromDeviceUtils>>

/** What remote help works with: its configuration, what its views draw, and the connection that there may be already. */
export async function createConnectFromDeviceUtils({ action, strings, tx }: JourneyToolkit) {
  const document = await action(loadDomainConfiguration(connectFromDeviceDocument))
  strings(document.strings)
  const { connectionSelection, connectionMethods, connectStatus, viewDisconnectionPrompt } = document
  const offered = connectionSelection.connectionMethods
  const view = createConnectionInputs(document, tx)
  line.helper ??= createRelayHelper()
  const { helper } = line
  // Where the phone does not tell, there is no reason to give up.
  const isOnline = () => readOr(true, () => apiRoot.api.net.isConnected().promise())
  let selectedType = offered[0]?.type ?? RemoteConnectionMethod.ShowCode

  const relay = {
    /** Waits until somebody can work with this phone, and keeps in mind what becomes of that. */
    async connection(): Promise<'connected'> {
      await helper.connection()
      line.connectionState = State.Connected
      void helper.disconnection().then(isEndedHere => {
        line.connectionState = isEndedHere ? State.Pending : State.ConnectionError
      })
      return 'connected'
    },

    disconnection: helper.disconnection,
    disconnect: helper.disconnect,

    /** Whether the code leads to somebody who then greets this phone. */
    async setRelayEndpoint(code: string, signal: AbortSignal): Promise<boolean> {
      const greeting = helper.connection()
      try {
        await helper.setRelayEndpoint(code, signal)
      } catch {
        return false
      }
      if (await within(greetingTime, greeting)) return true
      await helper.disconnect()
      return false
    },

    /** Leaves nobody on the line once the customer has left the journey. */
    async cleanup(): Promise<void> {
      if (line.connectionState === State.Connected) await helper.disconnect()
    },
  }

  return {
    relay,
    view,
    connectStatus,
    viewDisconnectionPrompt,
    hasConnectionMethods: offered.length > 0,
    showConnectionMethodsView: offered.length > 1,
    get connectionState() {
      return line.connectionState
    },
    get selectedType() {
      return selectedType
    },
    set selectedType(method) {
      selectedType = method
    },
    get permissions() {
      return offered.find(({ type }) => type === selectedType)?.permissions ?? []
    },

    /**
     * The code to show, second by second. Each leads nowhere once the next one is on its way. It fails when the phone loses its
     * connection.
     */
    async *generateCode(signal: AbortSignal) {
      const { timeoutDuration = 30 } = connectionMethods.showCode ?? {}
      while (!signal.aborted) {
        yield view.codeData(selectedType)
        await helper.disconnect()
        const { id } = await helper.setupCodeEndpoint(signal)
        for (let time = timeoutDuration; time > 0; time -= 1) {
          yield view.codeData(selectedType, id, time)
          const [isReachable] = await Promise.all([isOnline(), sleep(second, signal)])
          if (!isReachable) throw new Error('Nobody gets here by the code any more')
        }
      }
    },

    isOnline,
  }
}
