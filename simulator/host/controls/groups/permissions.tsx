/*
 * Lists the permissions found in the phone's state, with a choice for each, so that a decision can
 * be changed later. The list grows as the state gains entries.
 */
import type { PermissionDecision } from '../../../phone/phone-state.ts'
import { readableName } from '../../readable-name.ts'
import { Choice } from '../choice.tsx'
import type { ControlGroup, ControlProps } from '../control-group.ts'

export const group: ControlGroup = { name: 'Permissions', place: 80, isSetting: true, Content: Permissions }

const decisions = { granted: 'Allowed', refused: 'Refused', refusedForGood: 'Never' }

function Permissions({ phone, state }: ControlProps) {
  const permissions = Object.entries(phone.permissions)
  // The old decisions are spread first and the new one last, so it replaces the entry of the same
  // name and leaves the others.
  const decide = (name: string, decision: PermissionDecision) =>
    state.change({ permissions: { ...phone.permissions, [name]: decision } })
  // An empty list would leave the group blank, so a sentence stands in for it.
  if (permissions.length === 0) return <p className="quiet">The app has not asked for any yet.</p>
  return permissions.map(([name, decision]) => (
    <Choice
      key={name}
      label={readableName(name)}
      texts={decisions}
      value={decision}
      choose={choice => decide(name, choice)}
    />
  ))
}
