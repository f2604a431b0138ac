import { readableName } from '../../readable-name.ts'
import type { ControlGroup, ControlProps } from '../control-group.ts'

export const group: ControlGroup = { name: 'Side keys', place: 35, Content: SideKeys }

function SideKeys({ phone, state: { change } }: ControlProps) {
  return (
    <div className="buttons">
      {phone.physicalKeys.map(key => (
        <button
          key={key}
          type="button"
          className="button"
          onPointerDown={() => change({ pressedKey: key })}
          onPointerUp={() => change({ pressedKey: undefined })}
          onPointerLeave={() => phone.pressedKey && change({ pressedKey: undefined })}
        >
          {readableName(key)}
        </button>
      ))}
    </div>
  )
}
