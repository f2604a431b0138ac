/*
 * Draws the phone's status bar from the state alone: the time, a row of icon names that the icon
 * font turns into signs, and the battery's level as a whole number.
 */
import type { PhoneState } from '../phone/phone-state.ts'

/** The strip above the app, in the colours that the app gave it. */
export function StatusBar({ phone }: { phone: PhoneState }) {
  const { statusBar, airplaneMode, wifi, mobileData, simInserted, headphones, charger, batteryLevel } = phone
  // Signs that don't apply come out as false and are filtered away. Airplane mode takes the place
  // of the mobile signal, which otherwise needs both a SIM and mobile data, while Wi-Fi shows
  // independently of it.
  const signs = [
    headphones && 'headphones',
    wifi && 'wifi',
    airplaneMode ? 'airplanemode_active' : simInserted && mobileData && 'signal_cellular_alt',
    charger === 'none' ? 'battery_full' : 'battery_charging_full',
  ].filter(Boolean)
  return (
    <div
      className="status-bar"
      style={{ background: statusBar.color, color: statusBar.style === 'dark' ? '#16202e' : '#fff' }}
    >
      <span className="time">{new Date().toLocaleTimeString([], { hour: '2-digit', minute: '2-digit' })}</span>
      {signs.map(sign => (
        <i key={String(sign)} className="icon" aria-hidden>
          {sign}
        </i>
      ))}
      {Math.round(batteryLevel)}%
    </div>
  )
}
