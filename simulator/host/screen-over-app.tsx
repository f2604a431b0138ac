/*
 * Draws whatever the phone puts in front of the app, choosing the component by the member that
 * only that kind of screen has. Questions, guides and tests carry an answer function, and their
 * buttons both close the screen and give the answer; opened addresses and named pages can only be
 * closed. The screen's owner passes in close and decides what comes next. Settings pages reuse the
 * simulator's own controls, so a change made there goes to the same shared state as one made
 * beside the phone.
 */
import type { ReactNode } from 'react'
import type { HardwareResult } from '../phone/phone.ts'
import type { PermissionDecision, SharedState } from '../phone/phone-state.ts'
import { Controls } from './controls/controls.tsx'
import { readableName } from './readable-name.ts'

/** What the phone itself shows in front of the app: a question, or a page of its own that the app asked for. */
export type PhoneScreen =
  | { permission: { name: string; text: string }; answer(decision: PermissionDecision): void }
  | { address: string }
  | { screenName: string }
  | { steps: string[]; answer(isDone: boolean): void }
  | { testName: string; answer(result: HardwareResult): void }

interface ScreenProps<Screen> {
  screen: Screen
  state: SharedState
  close(): void
}

/**
 * The screens have no common tag, so a new kind needs a member that no other kind has, and a check
 * of its own here. What passes all four checks is taken for a named page.
 */
export function ScreenOverApp({ screen, state, close }: ScreenProps<PhoneScreen>) {
  if ('permission' in screen) return <PermissionDialog screen={screen} state={state} close={close} />
  if ('testName' in screen) return <HardwareTest screen={screen} close={close} />
  if ('steps' in screen) return <Guide screen={screen} state={state} close={close} />
  if ('address' in screen) {
    return (
      <PhonePage title="The phone opens" close={close}>
        <p className="quiet">A real phone leaves the app here, and shows this to the customer:</p>
        <a className="link" href={screen.address} target="_blank" rel="noreferrer">
          {/* What follows is for the page that it leads to. */}
          {screen.address.split('?')[0]}
        </a>
      </PhonePage>
    )
  }
  // Either end of the name is enough. "suggestionAirplaneModeScreen" matches by its start and gets
  // the settings, under the title "Airplane mode"; a name with neither mark gets the plain text.
  const isForSettings = /^suggestion|Settings$/.test(screen.screenName)
  return (
    <PhonePage title={readableName(screen.screenName)} close={close}>
      {isForSettings ? (
        <Controls state={state} onlySettings />
      ) : (
        <p className="quiet">A real phone shows its own page here.</p>
      )}
    </PhonePage>
  )
}

/**
 * The frame shared by the phone's own pages. Its arrow calls the close that it was given, which
 * for a guide also has to answer.
 */
function PhonePage({ title, close, children }: { title: string; close(): void; children: ReactNode }) {
  return (
    <div className="over-app" role="dialog" aria-label={title}>
      <header className="heading">
        <button type="button" className="key icon" aria-label="Back to the app" onClick={close}>
          arrow_back
        </button>
        <h2>{title}</h2>
      </header>
      {children}
    </div>
  )
}

/** The phone's settings, with what the app says about each step. */
function Guide({ screen, state, close }: ScreenProps<Extract<PhoneScreen, { steps: object }>>) {
  // Each way out of the guide runs through here, because closing alone would leave the app waiting
  // for its answer. The arrow counts as not done, the button as done.
  const end = (isDone: boolean) => {
    close()
    screen.answer(isDone)
  }
  return (
    <PhonePage title="Settings" close={() => end(false)}>
      <ol>
        {screen.steps.map(step => (
          <li key={step}>{step}</li>
        ))}
      </ol>
      <button type="button" className="button" onClick={() => end(true)}>
        I have done all this
      </button>
      <Controls state={state} onlySettings />
    </PhonePage>
  )
}

/**
 * The results also serve as React keys for the buttons, so no two entries may share one.
 */
const answers: [text: string, result: HardwareResult][] = [
  ['Works', 'pass'],
  ["Doesn't work", 'fail'],
  ['Skip', 'skip'],
]

/** A test that only the customer can judge. This phone has nothing to show for it. */
function HardwareTest({ screen, close }: { screen: Extract<PhoneScreen, { testName: string }>; close(): void }) {
  // The ending goes first, since it would otherwise become a word of the title:
  // "MULTI_TOUCH_INTERACTIVE" is shown as "Multi touch".
  const title = readableName(screen.testName.replace(/_INTERACTIVE$/, ''))
  return (
    <div className="over-app hardware-test" role="dialog" aria-label={title}>
      <h2>{title}</h2>
      <p className="quiet">A real phone runs its own test here. How did it go?</p>
      {answers.map(([text, result]) => (
        <button
          key={result}
          type="button"
          className="button"
          onClick={() => {
            // Takes the test off the screen and settles the promise that the app's call waits for.
            // Both are needed: an answer alone would leave the test standing.
            close()
            screen.answer(result)
          }}
        >
          {text}
        </button>
      ))}
    </div>
  )
}

function PermissionDialog({ screen, state, close }: ScreenProps<Extract<PhoneScreen, { permission: object }>>) {
  const { permission, answer } = screen
  // There is no button that closes without deciding, so the app gets an answer for each question
  // that the customer ends.
  const decide = (decision: PermissionDecision) => {
    close()
    answer(decision)
  }
  // A first refusal is stored as "refused" and lets the app ask once more. When it does, this is
  // true, and the second button then gives "refusedForGood".
  const wasRefused = state.current.permissions[permission.name] === 'refused'
  return (
    <div className="curtain">
      <div className="question" role="alertdialog" aria-label="Permission">
        <p>
          Allow <b>Quillor</b> to {permission.text}?
        </p>
        {/* biome-ignore lint/a11y/noAutofocus: a dialog takes the focus */}
        <button type="button" className="button" autoFocus onClick={() => decide('granted')}>
          Allow
        </button>
        <button type="button" className="button" onClick={() => decide(wasRefused ? 'refusedForGood' : 'refused')}>
          {wasRefused ? "Don't allow, and don't ask again" : "Don't allow"}
        </button>
      </div>
    </div>
  )
}
