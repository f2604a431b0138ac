/*
 * Shows the phone's physical keys as buttons, and a switch that silences it. Pressing a key marks
 * it as pressed in the state and, for the volume keys, moves the media volume; letting go just
 * clears the mark.
 */
import { RingerMode } from '#native/services'
import type { PhoneState } from '../../../phone/phone-state.ts'
import { readableName } from '../../readable-name.ts'
import type { ControlGroup, ControlProps } from '../control-group.ts'
import { Switch } from '../switches.tsx'

export const group: ControlGroup = { name: 'Side keys', place: 35, Content: SideKeys }

/** What a press on a volume key does, in percent. */
const steps: Partial<Record<PhoneState['physicalKeys'][number], number>> = { VolumeUp: 10, VolumeDown: -10 }

function SideKeys({ phone, state: { change } }: ControlProps) {
  const { volumes, ringerMode } = phone
  const press = (key: PhoneState['physicalKeys'][number]) => {
    // Stays within 0 and 100: from 95, VolumeUp gives 105 and so 100. A key without a step adds 0.
    const media = Math.min(Math.max(volumes.media + (steps[key] ?? 0), 0), 100)
    // The key and the volume go out in one change, and the other volumes are copied. As this
    // happens on the press alone, holding a key moves the volume by a single step.
    change({ pressedKey: key, volumes: { ...volumes, media } })
  }
  return (
    <>
      <div className="buttons">
        {phone.physicalKeys.map(key => (
          <button
            key={key}
            type="button"
            className="button"
            onPointerDown={() => press(key)}
            onPointerUp={() => change({ pressedKey: undefined })}
            onPointerLeave={() => phone.pressedKey && change({ pressedKey: undefined })}
          >
            {readableName(key)}
          </button>
        ))}
      </div>
      <Switch
        label="On silent"
        isOn={ringerMode === RingerMode.Silent}
        turn={isSilent => change({ ringerMode: isSilent ? RingerMode.Silent : RingerMode.Normal })}
      />
    </>
  )
}
