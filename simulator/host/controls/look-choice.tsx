import type { PhoneState } from '../../phone/phone-state.ts'
import { readableName } from '../readable-name.ts'
import { Choice } from './choice.tsx'

const looks = {
  '': 'As packaged',
  default: 'Plain',
  ...Object.fromEntries(viewFlavours.map(name => [name, readableName(name)])),
}

interface LookChoiceProps {
  look: PhoneState['look']
  restartWith(changes: Partial<PhoneState>): void
}

/** Chooses whose views the app wears. It puts them on when it starts. */
export function LookChoice({ look, restartWith }: LookChoiceProps) {
  return (
    <Choice
      label="Look"
      texts={looks}
      value={look ?? ''}
      choose={chosen => restartWith({ look: chosen || undefined })}
    />
  )
}
