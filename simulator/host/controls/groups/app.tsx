/*
 * Offers what the app should start with: its configuration, look, language and theme. Any change
 * here goes into the phone's state and then reloads the page, so that the app starts again with
 * it.
 */
import { madeUpLanguages } from '../../../phone/made-up-language.ts'
import type { PhoneState } from '../../../phone/phone-state.ts'
import { Choice } from '../choice.tsx'
import type { ControlGroup, ControlProps } from '../control-group.ts'
import { LookChoice } from '../look-choice.tsx'
import { Switches } from '../switches.tsx'

/**
 * Place 20 puts the group between Phone at 10 and Battery at 30.
 */
export const group: ControlGroup = { name: 'App', place: 20, Content: App }

const configurations = { packaged: 'As packaged', everyJourney: 'Every journey' }

/** The app reads its configuration when it starts. */
function App({ phone, state }: ControlProps) {
  const restartWith = (changes: Partial<PhoneState>) => {
    // Has to come before the reload, which ends the running page.
    state.change(changes)
    window.location.reload()
  }
  // A copy with another `change`, so that the switch restarts the app as well while the shared
  // state keeps its own.
  const restarting = { ...state, change: restartWith }
  return (
    <>
      <Choice
        label="Configuration"
        texts={configurations}
        value={phone.configuration}
        choose={configuration => restartWith({ configuration })}
      />
      <LookChoice look={phone.look} restartWith={restartWith} />
      <Choice
        label="Language"
        texts={{ english: 'English', ...madeUpLanguages }}
        value={phone.language}
        choose={language => restartWith({ language })}
      />
      <Switches labels={{ darkTheme: 'Dark theme' }} phone={phone} state={restarting} />
    </>
  )
}
