import type { BackgroundTest, InteractiveTest, TestTable } from './define-test.ts'

/** Each family of tests lists its own. */
const families = import.meta.glob<TestTable>('../tests/*/tests.ts', { eager: true, import: 'tests' })
const modules: TestTable = Object.assign({}, ...Object.values(families))

/** The test of that name. One whose code could not be fetched is asked for again next time. */
export async function loadTest(name: string): Promise<InteractiveTest | BackgroundTest> {
  const load = Object.hasOwn(modules, name) ? modules[name] : undefined
  const test = (await load?.())?.[name]
  if (!test) throw new Error(`There is no test "${name}"`)
  return test as InteractiveTest | BackgroundTest
}
