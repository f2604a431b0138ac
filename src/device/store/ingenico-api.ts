import { emitterCoroutine, fromURL, type IngenicoClient, releaseClients, type VantrelEmitter } from '#native'
import { registerApi } from '../facade/api-facade.ts'
import { BridgeApi } from '../facade/bridge-api.ts'
import type { DeviceKitNode } from '../model/device-node.ts'

declare module '../facade/api-facade.ts' {
  interface ApiFacade {
    ingenico: IngenicoApi
  }
}

/** A device on the computer's ports, as far as it tells whether it is a card reader. */
type ReaderNode = Pick<DeviceKitNode, 'children' | 'physicalInfo'>

/** The store's card readers. Each call connects to the reader anew. */
export class IngenicoApi extends BridgeApi {
  static override readonly apiName = 'ingenico'

  /** The first reader on the ports that this map describes. */
  getIngenicoDevice(map: { getTree(): ReaderNode } | undefined): VantrelEmitter<ReaderNode> {
    return emitterCoroutine(async () => {
      if (!map) throw readerError(`getIngenicoDevice() was called with parameter: ${map}`)
      const reader = firstReader(map.getTree())
      if (!reader) throw readerError('could not extract Ingenico devices from kit tree')
      return reader
    })
  }

  displayMessage(reader: ReaderNode | undefined, messages: string[]): VantrelEmitter<void> {
    return withReader('displayMessage()', reader, client => client.displayMessage(messages))
  }

  /** Answers what the card that the customer presents tells. */
  readCard(reader: ReaderNode | undefined): VantrelEmitter<unknown> {
    return withReader('readCard()', reader, client => client.readCard())
  }

  closeDevice(reader: ReaderNode | undefined): VantrelEmitter<void> {
    return withReader('closeDevice()', reader, client => client.closeDevice())
  }
}
registerApi(IngenicoApi)

const readerError = (text: string) => new Error(`[Vantrel Ingenico] Error: ${text}`)

/** The address of the reader's service, if the node is a reader. */
function readerAddress(node: ReaderNode): string | undefined {
  return node.physicalInfo?.instancePaths?.find(path => /^ingenico:/i.test(path))
}

function firstReader({ children = [] }: ReaderNode): ReaderNode | undefined {
  for (const child of children) {
    const reader = readerAddress(child) ? child : firstReader(child)
    if (reader) return reader
  }
  return undefined
}

function withReader<Answer>(
  operation: string,
  reader: ReaderNode | undefined,
  run: (client: IngenicoClient) => VantrelEmitter<Answer>,
): VantrelEmitter<Answer> {
  return emitterCoroutine(async () => {
    if (!reader) throw readerError(`${operation} was called with device parameter: ${reader}`)
    const address = readerAddress(reader)
    if (!address) {
      throw readerError(`__getIngenicoPath was unable to find the Ingenico path for device: ${JSON.stringify(reader)}`)
    }
    // Services are known by their names in lower case.
    const client = fromURL(address.replace(/^ingenico/i, 'ingenico')) as IngenicoClient | undefined
    if (!client) throw new Error('Vantrel Ingenico] Error: serviceClientFactory.fromURL() failed')
    try {
      await client.initialize().promise()
      return await run(client).promise()
    } finally {
      releaseClients({ ingenico: client })
    }
  })
}
