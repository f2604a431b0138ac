/*
 * Shows a button for every ready phone and marks the one whose model is in use. A press replaces
 * the simulated phone.
 */
import { readyPhones } from '../../../phone/ready-phones.ts'
import { replacePhone } from '../../kept-phone.ts'
import type { ControlGroup, ControlProps } from '../control-group.ts'

export const group: ControlGroup = { name: 'Phone', place: 10, Content: Phones }

function Phones({ phone }: ControlProps) {
  // Carried over to the next phone: spread after its own values, these three win over them.
  const { configuration, look, darkTheme } = phone
  return (
    <div className="buttons pairs">
      {Object.entries(readyPhones).map(([label, make]) => (
        <button
          key={label}
          type="button"
          className="button"
          aria-pressed={make().model === phone.model}
          onClick={() => replacePhone({ ...make(), configuration, look, darkTheme })}
        >
          {label}
        </button>
      ))}
    </div>
  )
}
