import { TestResultCode } from '#shared'
import { logError } from '../widgets/log.ts'
import { type BackgroundTest, defineBackgroundTest, type InteractiveTest, type TestTable } from './define-test.ts'

/** Each family of tests lists its own. */
const families = import.meta.glob<TestTable>('../tests/*/tests.ts', { eager: true, import: 'tests' })
const modules: TestTable = Object.assign({}, ...Object.values(families))

/** What fetches the code of the tests, a module each. */
export const testModules = Object.values(modules)

/** In the place of a test whose code could not be fetched, which says nothing about the phone. */
const missingTest = defineBackgroundTest({}, async () => ({ result: TestResultCode.Skipped, metaData: {} }))

/** The test of that name. One whose code could not be fetched counts as skipped, and is asked for again next time. */
export async function loadTest(name: string): Promise<InteractiveTest | BackgroundTest> {
  const load = Object.hasOwn(modules, name) ? modules[name] : undefined
  if (!load) throw new Error(`There is no test "${name}"`)
  try {
    return (await load())[name] as InteractiveTest | BackgroundTest
  } catch (error) {
    logError('The test could not be fetched', error)
    return missingTest
  }
}
