/*
 * Does what a hand does to a phone: shakes or turns it, lays three fingers on it, or holds it to
 * an NFC tag. The results go into the phone's state.
 */
import type { PhoneState } from '../../../phone/phone-state.ts'
import type { ControlGroup, ControlProps } from '../control-group.ts'
import { Switch, Switches } from '../switches.tsx'

/**
 * Shares place 55 with Battery condition. Sorting is stable, so these two keep the order in which
 * they were found.
 */
export const group: ControlGroup = { name: 'In the hand', place: 55, isRare: true, Content: InTheHand }

/** How long a hand moves the phone, in milliseconds. */
const movementTime = 1500

function InTheHand({ phone, state }: ControlProps) {
  // A movement ends by itself: it is set at once and taken back after 1.5 seconds.
  const move = (movement: PhoneState['movement']) => {
    state.change({ movement })
    setTimeout(() => state.change({ movement: undefined }), movementTime)
  }
  // The tag has no flag of its own; any text in `nfcTag` counts as a tag, and undefined as none.
  return (
    <>
      <div className="buttons">
        <button type="button" className="button" onClick={() => move('shake')}>
          Shake
        </button>
        <button type="button" className="button" onClick={() => move('turn')}>
          Turn
        </button>
      </div>
      <Switches labels={{ threeFingers: 'Three fingers' }} phone={phone} state={state} />
      <Switch
        label="NFC tag at the phone"
        isOn={phone.nfcTag !== undefined}
        turn={isOn => state.change({ nfcTag: isOn ? 'A tag' : undefined })}
      />
    </>
  )
}
