import type { PermissionDecision, SharedState } from '../phone/phone-state.ts'
import { Controls } from './controls.tsx'

/** What the phone itself shows in front of the app. */
export type PhoneScreen =
  | { permission: { name: string; text: string }; answer(decision: PermissionDecision): void }
  | { address: string }
  | { settings: string }

interface ScreenProps<Screen> {
  screen: Screen
  state: SharedState
  close(): void
}

export function ScreenOverApp({ screen, state, close }: ScreenProps<PhoneScreen>) {
  if ('permission' in screen) return <PermissionDialog screen={screen} state={state} close={close} />
  const isSettings = 'settings' in screen
  return (
    <div className="over-app" role="dialog" aria-label={isSettings ? 'Phone settings' : 'Other app'}>
      <header className="heading">
        <button type="button" className="key icon" aria-label="Back to the app" onClick={close}>
          arrow_back
        </button>
        <h2>{isSettings ? readable(screen.settings) : 'The phone opens'}</h2>
      </header>
      {isSettings ? (
        <Controls state={state} />
      ) : (
        <a href={screen.address} target="_blank" rel="noreferrer">
          {screen.address}
        </a>
      )}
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

/** "suggestionAirplaneModeScreen" becomes "Airplane mode". */
function readable(name: string): string {
  const words = name.replace(/^suggestion|Screen$/g, '').replace(/\B[A-Z]/g, letter => ` ${letter.toLowerCase()}`)
  return words.charAt(0).toUpperCase() + words.slice(1)
}
