import { readFileSync } from 'node:fs'
import { onTestFinished } from 'vitest'
import { type ViewContract, type ViewContracts, type ViewerParameters, type ViewName, viewInterfaces } from '#contracts'
import { type ApiFacade, apiRoot, ContextLogger, type Device, type LoggingApi } from '#device'
import {
  type DeflatedNode,
  type FlowProcedure,
  type FlowProxy,
  LocalTransport,
  type SendEvent,
  Tidewell,
  type ViewTree,
} from '#engine'
import { DeviceQueryField, LogSeverity } from '#shared'
import { createEligibilityDecision } from '../eligibility/eligibility-decision.ts'
import type { FlowInput } from '../journey.ts'

// A stage for flows: a real engine before a customer whom the test plays, on a phone that answers as the test says.
//
//     const customer = runFlow(confirmReset, { device: testDevice({ OS: 'Android' }) })
//     const prompt = await customer.sees('Prompt')
//     prompt.done({ optionSelected: 'yes' })
//     expect(await customer.result).toBe(true)

type ContractOf<Name extends ViewName> = Name extends keyof ViewContracts ? ViewContracts[Name] : ViewContract

/** An open view as the customer meets it. */
export interface ShownView<C extends ViewContract> {
  /** What the view draws now. Captions are texts; in a flow without a language, their keys. */
  readonly input: C['input']
  done(result: C['result']): void
  event: SendEvent<C['events']>
}

/** Runs a flow before a customer. */
export function runFlow<Input, Output, Events extends object, Notifications extends object>(
  procedure: FlowProcedure<Input, Output, Events, Notifications>,
  ...[input]: undefined extends Input ? [input?: Input] : [input: Input]
) {
  const transport = new LocalTransport()
  const display = watchDisplay(transport)
  const told: [name: string, data: unknown][] = []
  const onExternalEvent = (name: string, data: unknown) => void told.push([name, data])
  const engine = new Tidewell({ transport, views: viewInterfaces, onExternalEvent })
  const events: [name: string, data: unknown][] = []
  let running: FlowProxy<Output, Events, Notifications> | undefined

  const result = engine.start<undefined, Output | undefined>(async ({ flow }) => {
    running = flow<unknown, Output, Events, Notifications>(
      procedure as FlowProcedure<unknown, Output, Events, Notifications>,
      input,
      undefined,
      { autoStart: false },
    )
    running.addGlobalEventListener((name, data) => events.push([name, data]))
    running.start()
    running.catch(display.fail)
    return running
  })

  /** Ends the flow from outside. Its result is then an error that nobody has to catch. */
  function cancel(): void {
    result.catch(() => {})
    running?.cancel()
  }
  // What a flow has open would be met by the next test.
  onTestFinished(cancel)

  return {
    result,
    /** What the flow told whoever started it, in order. */
    events,
    /** What the host app was told, in order. */
    told,
    notify: ((name, ...data) => running?.notify(name, ...data)) as SendEvent<Notifications>,
    cancel,
    sees: display.sees,
    /** The names of the open views, lowest first. */
    shows: () => display.nodes().map(({ name }) => name),
    /** The theme that the views are drawn in. */
    wears: display.theme,
  }
}

function watchDisplay(transport: LocalTransport) {
  const met = new Set<string>()
  const waiting = new Set<() => void>()
  let failure: { error: unknown } | undefined
  let tree: ViewTree = []
  let parameters: ViewerParameters | undefined
  transport.onViewerParameters(latest => {
    parameters = latest
  })
  transport.onViewTree(shown => {
    tree = shown
    for (const look of [...waiting]) look()
  })
  const nodes = (level = tree): DeflatedNode[] => level.flatMap(node => [node, ...nodes(node.children)])

  function find(name: ViewName): Promise<DeflatedNode> {
    return new Promise((resolve, reject) => {
      const look = () => {
        const node = nodes().find(each => each.name === name && !met.has(each.uid))
        if (!node && !failure) return
        waiting.delete(look)
        clearTimeout(late)
        if (!node) return reject(failure?.error)
        met.add(node.uid)
        resolve(node)
      }
      const giveUp = () => reject(new Error(`${name} did not open, but [${nodes().map(node => node.name)}]`))
      // Long enough for a busy machine to load a journey's code.
      const late = setTimeout(giveUp, 15_000)
      waiting.add(look)
      look()
    })
  }

  /** Waits for the next view of that name, or takes one that is open and was not seen yet. */
  async function sees<Name extends ViewName>(name: Name): Promise<ShownView<ContractOf<Name>>> {
    const { uid, input } = await find(name)
    return {
      get input() {
        return (nodes().find(node => node.uid === uid)?.input ?? input) as ContractOf<Name>['input']
      },
      done: result => transport.sendViewDone(uid, result),
      event: ((event: string, data?: unknown) => transport.sendViewEvent(uid, event, data)) as ShownView<
        ContractOf<Name>
      >['event'],
    }
  }
  /** The flow is over: what it has not opened by now won't come. */
  function fail(error: unknown): void {
    failure = { error }
    for (const look of [...waiting]) look()
  }
  return { nodes, sees, fail, theme: () => parameters?.theme }
}

/** Operations that stand in for those of API objects. They may answer with anything, `answer` among it. */
type TestApis = {
  [Name in keyof ApiFacade]?: {
    [Operation in keyof ApiFacade[Name]]?: ApiFacade[Name][Operation] extends (...data: infer Data) => unknown
      ? { fake(...data: Data): unknown }['fake']
      : unknown
  }
}

/** What an API operation gives, whether its caller awaits it or asks for its promise. */
export function answer<Value>(value: Value | Promise<Value>) {
  const promise = Promise.resolve(value)
  return Object.assign(promise, { promise: () => promise })
}

export function failure(error: unknown) {
  const failed = answer(Promise.reject(error))
  failed.catch(() => {})
  return failed
}

/** Puts these operations in the place of the app's own API objects until the test ends. */
export function fakeApis(apis: TestApis): void {
  for (const [name, value] of Object.entries(apis)) {
    Object.defineProperty(apiRoot.api, name, { value, configurable: true, enumerable: true })
    onTestFinished(() => void Reflect.deleteProperty(apiRoot.api, name))
  }
}

/** A phone with these facts, whose own API objects offer these operations. */
export function testDevice(
  facts: { [Field in keyof typeof DeviceQueryField]?: unknown } = {},
  apis: TestApis = {},
  properties: object = {},
): Device {
  const qorFramework = {
    features: {},
    supports: async () => true,
    ensureFrameworkReady: () => answer(true),
    vantrel: { api: apis },
  }
  const device = {
    portLabel: '',
    productId: -1,
    properties: {},
    identity: {},
    otherNumbers: new Map(),
    hasLeft: false,
    isVirtual: () => false,
    isDefaultDevice: () => true,
    query: async (fields: DeviceQueryField[]) =>
      Object.fromEntries(
        fields.flatMap(field => {
          const name = DeviceQueryField[field] as keyof typeof DeviceQueryField
          return name in facts ? [[field, facts[name]]] : []
        }),
      ),
    api: { qorFramework },
    ...properties,
  }
  return device as unknown as Device
}

/** A logger that keeps its records for the test to read. */
export function testLogger(context?: object, records: { type: string; data: unknown; context: unknown }[] = []) {
  const logging = {
    severity: LogSeverity,
    log: (_severity: LogSeverity, type: string, data: unknown, context: unknown) => {
      records.push({ type, data, context })
      return answer(undefined)
    },
  }
  return { logger: new ContextLogger(logging as unknown as LoggingApi, { ...context }), records }
}

/** What the home screen gives a journey, with what the journey configures. */
export async function journeyInput<Own extends Partial<FlowInput>>(own: Own): Promise<FlowInput & Own> {
  const { device = testDevice(), logger = testLogger().logger, provider = {} } = own
  const decision = await createEligibilityDecision(device, provider)
  return { device, logger, provider, decision, isRestarted: false, ...own }
}

/** A configuration document as it lies in the package. */
export function packagedDocument(name: string): Record<string, unknown> {
  return JSON.parse(readFileSync(new URL(`../../../configuration/${name}.json`, import.meta.url), 'utf8'))
}

/**
 * Gives the app's own phone these configuration documents, laid over the packaged ones, and what it remembers of earlier
 * starts. The phone writes into that record.
 */
export function fakePhone({
  documents = {},
  remembers = {},
  device = testDevice(),
}: {
  /** `null` stands for a missing one. */
  documents?: Record<string, object | null>
  remembers?: Record<string, unknown>
  device?: Device
} = {}): void {
  fakeApis({
    configuration: {
      fetchStore: name => answer(structuredClone(name in documents ? documents[name] : packagedDocument(name))),
    },
    dataStore: {
      hasLocalStorage: () => true,
      localStorage: (_: string, defaults: object) => ({
        getEntry: async (name: string) => ({ ...defaults, ...remembers })[name],
        updateStorage: async (changes: object) => Object.assign(remembers, changes),
      }),
    },
    deviceManager: { defaultDevice: device },
    logging: { createLogger: () => testLogger().logger },
  })
}
