import { type DebugLog, debugLog } from '#shared'

/** The developer log of a flow or a shared module. Business records go through a `JourneyReporter` instead. */
export interface FlowLogger {
  domain: string
  debug: DebugLog
  error: DebugLog
  init(): void
  ready(): void
  flowStart(variant?: string): void
  flowEnd(reason?: string): void
  log: DebugLog
  logError(error: unknown): void
  logAPIInput(name: string, input: unknown): void
  logAPIOutput(name: string, output: unknown): void
}

/** The domain names what writes: a configuration domain such as "flows/deviceCare", or a short name. */
export function createFlowLogger(domain: string): FlowLogger {
  const debug = debugLog(`qor:apps:${domain}:log`, (...line) => console.log(...line))
  const error = debugLog(`qor:apps:${domain}:error`)
  return {
    domain,
    debug,
    error,
    init: () => debug('initializing %s', domain),
    ready: () => debug('%s ready', domain),
    flowStart: variant => debug('flow %s, variant %s start', domain, variant),
    flowEnd: (reason = '') => debug('flow %s end with reason, %s', domain, reason),
    log: debug,
    logError: failure => error(failure),
    logAPIInput: (name, input) => debug(`#${name}() input`, input),
    logAPIOutput: (name, output) => debug(`#${name}() output`, output),
  }
}
