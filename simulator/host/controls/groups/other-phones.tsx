import type { ControlGroup, ControlProps } from '../control-group.ts'
import { Switches } from '../switches.tsx'

export const group: ControlGroup = { name: 'Other phones', place: 60, isRare: true, Content: OtherPhones }

/** What decides how two phones find each other. */
const texts = { wifiName: "The Wi-Fi network's name", scannedCode: 'The scanner reads' } as const

/** What goes wrong when they do, or when this phone tells the other what it holds. */
const faults = {
  lacksAddress: 'No address on the Wi-Fi network',
  hasBrokenPhotos: "Can't read some photos",
  givesUpAtPhotos: 'Gives up while it lists photos',
} as const

function OtherPhones({ phone, state }: ControlProps) {
  const fields = Object.entries(texts).map(([name, label]) => (
    <label key={name} className="setting">
      {label}
      <input
        className="choice"
        value={phone[name as keyof typeof texts] ?? ''}
        placeholder={name === 'wifiName' ? 'Home' : ''}
        onChange={({ target }) => state.change({ [name]: target.value || undefined })}
      />
    </label>
  ))
  return (
    <>
      {fields}
      <Switches labels={faults} phone={phone} state={state} />
    </>
  )
}
