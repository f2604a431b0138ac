import type { ReactNode } from 'react'
import type { PermissionDecision, SharedState } from '../phone/phone-state.ts'
import { Controls } from './controls/controls.tsx'
import { readableName } from './readable-name.ts'

/** What the phone itself shows in front of the app: a question, or a page of its own that the app asked for. */
export type PhoneScreen =
  | { permission: { name: string; text: string }; answer(decision: PermissionDecision): void }
  | { address: string }
  | { screenName: string }

interface ScreenProps<Screen> {
  screen: Screen
  state: SharedState
  close(): void
}

export function ScreenOverApp({ screen, state, close }: ScreenProps<PhoneScreen>) {
  if ('permission' in screen) return <PermissionDialog screen={screen} state={state} close={close} />
  if ('address' in screen) {
    return (
      <PhonePage title="The phone opens" close={close}>
        <a href={screen.address} target="_blank" rel="noreferrer">
          {screen.address}
        </a>
      </PhonePage>
    )
  }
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

function PermissionDialog({ screen, state, close }: ScreenProps<Extract<PhoneScreen, { permission: object }>>) {
  const { permission, answer } = screen
  const decide = (decision: PermissionDecision) => {
    close()
    answer(decision)
  }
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
