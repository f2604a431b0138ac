import { useSyncExternalStore } from 'react'
import type { SharedState } from '../../phone/phone-state.ts'
import type { ControlGroup } from './control-group.ts'

/** Every group of controls is a file of its own. */
const groups = Object.values(import.meta.glob<ControlGroup>('./groups/*.tsx', { eager: true, import: 'group' })).sort(
  (one, other) => one.place - other.place,
)

interface ControlsProps {
  state: SharedState
  /** Only what a phone has in its own settings. */
  onlySettings?: boolean
}

/** Does with the simulated phone what hands do with a real one. */
export function Controls({ state, onlySettings = false }: ControlsProps) {
  const phone = useSyncExternalStore(state.listen, () => state.current)
  return (
    <div className="controls">
      {groups
        .filter(({ isSetting }) => isSetting || !onlySettings)
        .map(({ name, isRare, Content }) =>
          isRare ? (
            <details key={name} className="group rare" open={onlySettings}>
              <summary className="group-name">{name}</summary>
              <Content phone={phone} state={state} />
            </details>
          ) : (
            <fieldset key={name} className="group">
              <legend className="group-name">{name}</legend>
              <Content phone={phone} state={state} />
            </fieldset>
          ),
        )}
    </div>
  )
}
