/*
 * Plays the phone's part in a test run: it asks the app to run the tests that a person names, and
 * lists the answers as they come. `run` opens the call and keeps the function that can tell it
 * more, which the buttons for skipping and aborting use. The answer with the role `done` ends the
 * run and takes those buttons away.
 */
import { useState } from 'react'
import { DiagnosticsRequest, type TestRunResult } from '#native/services'
import { TestResultCode } from '#shared'
import { libraryTests } from '../../../phone/library-tests.ts'
import { callPhone } from '../../app-line.ts'
import type { ControlGroup, ControlProps } from '../control-group.ts'

export const group: ControlGroup = { name: 'Run a test', place: 80, isRare: true, Content: RunATest }

type Tell = ReturnType<typeof callPhone>

/** Has the app run a test of its test library, as configured or by its name alone, and shows what the phone hears of it. */
function RunATest({ phone }: ControlProps) {
  const [chosen, choose] = useState('')
  const [heard, setHeard] = useState<string[]>([])
  // Set as long as a run goes on. It keeps Run disabled meanwhile and shows the other two buttons.
  const [tell, setTell] = useState<Tell>()
  // The id from the latest `testStarted`, so that a notification can say which test it means. It
  // is 0 until a test has started.
  const [running, setRunning] = useState<unknown>(0)
  const tests = libraryTests(phone)

  const run = () => {
    // Several tests are separated by commas, with or without spaces: "A, B" asks for A and then B.
    // A name that the library lacks goes out alone, without a configuration.
    const asked = chosen.split(/\s*,\s*/).map(name => tests[name] ?? { name })
    const request = { command: DiagnosticsRequest.RunDiagnosticsLibraryTests, data: { tests: asked, meta: {} } }
    setHeard([])
    const answer = callPhone('diagnostics', request, ({ role, name, data }) => {
      // An answer may come without data; the empty object then leaves both names undefined instead
      // of throwing.
      const { name: event, id } = (data ?? {}) as { name?: string; id?: unknown }
      if (event === 'testStarted') setRunning(id)
      // Answers arrive after the render that made this function, so the list grows from `before`;
      // `heard` would still be the old one.
      setHeard(before => [...before, ...(role === 'done' ? outcome(name, data) : [describe(data)])])
      if (role === 'done') setTell(undefined)
    })
    // React calls a function that is given to a setter and stores its result. The outer function
    // makes it store `answer` rather than call it.
    setTell(() => answer)
  }
  const notify = (name: string) =>
    tell?.('testNotification', { name: 'testNotification', data: { id: running, name, data: '' } })

  return (
    <>
      <label className="setting">
        Test
        <input
          className="choice"
          list="library-tests"
          placeholder="FlashTest"
          value={chosen}
          onChange={({ target }) => choose(target.value)}
        />
      </label>
      <datalist id="library-tests">
        {Object.keys(tests).map(name => (
          <option key={name} value={name} />
        ))}
      </datalist>
      <div className="buttons">
        <button type="button" className="button" disabled={!chosen || tell !== undefined} onClick={run}>
          Run
        </button>
        {tell && (
          <>
            <button type="button" className="button" onClick={() => notify('skip')}>
              Skip the test
            </button>
            <button type="button" className="button" onClick={() => tell('abort')}>
              Abort the run
            </button>
          </>
        )}
      </div>
      <ol className="heard" aria-live="polite" aria-label="What the phone hears">
        {heard.map((line, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the list only grows
          <li key={place}>{line}</li>
        ))}
      </ol>
    </>
  )
}

/**
 * The last answer holds either an error, which gives one line with its message, or the results,
 * which give a line per test.
 */
function outcome(name: string | undefined, data: unknown): string[] {
  if (name === 'error') return [(data as Error).message]
  const { results } = data as { results: TestRunResult[] }
  // The enum is read backwards here, from the number of a result to its name.
  return results.map(({ name, result, metaData }) => `${name}: ${TestResultCode[result]} ${written(metaData)}`)
}

function describe(event: unknown): string {
  const { name, data } = event as { name: string; data?: unknown }
  return `${name} ${written(data)}`
}

/**
 * Leaves out data that says nothing, such as undefined or an empty object, so that a line ends
 * after the name. `{ a: 1 }` is written as {"a":1}.
 */
const written = (data: unknown) => (data && JSON.stringify(data) !== '{}' ? JSON.stringify(data) : '')
