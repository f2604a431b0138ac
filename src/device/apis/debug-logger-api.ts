import type { ClientSet, VantrelEmitter } from '#native'
import { registerApi } from '../facade/api-facade.ts'
import { BridgeApi } from '../facade/bridge-api.ts'

declare module '../facade/api-facade.ts' {
  interface ApiFacade {
    debugLogger: DebugLoggerApi
  }
}

type Tags = Record<string, unknown>

/** Writes to the phone's own developer log, each text under the same tags. */
export class TaggedDebugLogger {
  constructor(
    private readonly __clients: ClientSet,
    private readonly __tags: Tags,
  ) {}

  log(text: string): VantrelEmitter {
    return this.__clients.debugLogger.log(text, this.__tags)
  }

  warning(text: string): VantrelEmitter {
    return this.__clients.debugLogger.warning(text, this.__tags)
  }

  error(text: string): VantrelEmitter {
    return this.__clients.debugLogger.error(text, this.__tags)
  }

  debug(text: string): VantrelEmitter {
    return this.__clients.debugLogger.debug(text, this.__tags)
  }
}

export class DebugLoggerApi extends BridgeApi {
  static override readonly apiName = 'debugLogger'

  createLogger(tags: Tags = {}): TaggedDebugLogger {
    return new TaggedDebugLogger(this._clients, tags)
  }
}
registerApi(DebugLoggerApi)
