import { isRecord } from '#shared'
import { getFromDataStoreCache, setInDataStoreCache } from '../../toolkit/index.ts'
import { judgeTest } from '../results/judge-test.ts'
import { type DiagnosticsSession, log } from '../session.ts'
import { isCovered, sessionResults } from './summarize.ts'

const domain = 'qor_diagnostics'
const resultsKey = 'testsResultsWithDeviceInfo'

/** Keeps the results on the phone, for whoever asks later what can be done about them. */
export async function storeResults(session: DiagnosticsSession): Promise<void> {
  const { categories, device, selectedIds } = session
  const stored = {
    [resultsKey]: sessionResults(session),
    categoryIds: categories.filter(category => isCovered(session, category)).map(({ id }) => id),
    selectedTestsIds: selectedIds,
  }
  for (const [key, value] of Object.entries(stored)) {
    await setInDataStoreCache(device, domain, key, JSON.stringify(value)).catch(log)
  }
}

/** Takes up the results of an earlier run, if there was one. */
export async function readStoredResults({ allTests, collector, device, document, standings }: DiagnosticsSession) {
  const results = parse(await getFromDataStoreCache(device, domain, resultsKey))
  for (const test of allTests) {
    if (!Object.hasOwn(results, test.id)) continue
    collector.addTestResults({ [test.id]: results[test.id] })
    standings.end(test.id, judgeTest(test, results[test.id], document.progress))
  }
}

function parse(text = '{}'): Record<string, unknown> {
  try {
    const stored: unknown = JSON.parse(text)
    return isRecord(stored) ? stored : {}
  } catch {
    return {}
  }
}
