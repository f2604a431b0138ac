import type { FlowInput } from '../journey.ts'
import { answer, fakeApis, fakePhone, journeyInput, runFlow, testDevice, testLogger } from '../toolkit/stage.testing.ts'
import { diagnosticsFlow } from './diagnostics-flow.ts'
import type { DiagnosticsFlowInput } from './diagnostics-input.ts'

interface PhoneOfTests {
  /** What the phone says about itself and its settings. */
  values: Record<string, unknown>
  /** The journey's document, as far as it matters. */
  document: Record<string, unknown>
  /** Cards that the journey may show. */
  tiles?: object[]
  input?: DiagnosticsFlowInput & Partial<FlowInput>
  remembers?: Record<string, unknown>
  /** Another phone than the machine that runs the app. */
  isElsewhere?: boolean
  /** In which captions arrive, in place of their keys. */
  language?: string
}

/** A test that passes where the phone's value is true. */
export const checks = (key: string, more: object = {}) => ({
  id: key,
  type: 'info',
  title: key,
  data: { key, qualify: 'value' },
  defaultSelected: true,
  ...more,
})

/** Runs the journey on a phone that answers with these values, which a test may change meanwhile. */
export async function startDiagnostics({
  values,
  document,
  tiles = [],
  input,
  remembers = {},
  isElsewhere,
  language,
}: PhoneOfTests) {
  const get = (_: unknown, [key = '']: string[]) => {
    const value = values[key]
    return answer(value instanceof Promise ? value : { values: [{ key, value: JSON.stringify(value) }] })
  }
  const set = (_: unknown, changes: { key: string; value: unknown }[]) => {
    for (const { key, value } of changes) values[key] = value
    return answer({ values: changes })
  }
  const database = {
    getByKey: (key: string) => answer(remembers[key]),
    setByKey: (key: string, value: string) => answer(void Object.assign(remembers, { [key]: value })),
  }
  const controls: [string, unknown][] = []
  const execute = (_: unknown, code: string, parameters: unknown) => {
    controls.push([code, parameters])
    return answer({ result: { value: { result: 'pass' } } })
  }
  const backButton: string[] = []
  const backBehavior = {
    disableBackButtonBehavior: async () => void backButton.push('kept'),
    enableBackButtonBehavior: async () => void backButton.push('given back'),
  }
  const device = testDevice({ OS: 'Android', Make: 'Aldermoor', Model: 'AM-720+' }, {
    device: { info: { get }, settings: { get, set }, control: { execute }, ...backBehavior },
    dataStore: { databaseStorage: () => database },
    host: { getTotalRam: async () => 0, getLocale: () => answer({ language: 'english' }) },
  } as never)
  fakePhone({
    documents: {
      applications_user_diagnostics: { strings: { english: {} }, ...document },
      'flows/shared/redirect': { tiles, variants: [] },
      'flows/retailDockyra': { tabs: [] },
    },
    remembers,
    device: isElsewhere ? testDevice() : device,
  })
  fakeApis({
    auth: { getAuthToken: () => answer({ token: 'of the customer' }) },
    notification: { setUserProperty: () => answer(undefined) },
  })
  const { logger, records } = testLogger()
  const procedure: typeof diagnosticsFlow = toolkit => {
    if (language) toolkit.language(language)
    return diagnosticsFlow(toolkit)
  }
  const journey = runFlow(procedure, await journeyInput({ device, logger, ...input }))
  return { ...journey, device, records, controls, remembers, backButton }
}
