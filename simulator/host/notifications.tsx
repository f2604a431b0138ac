/*
 * Lists the phone's notifications as buttons, each of which removes its own entry from the shared
 * state.
 */
import type { ControlProps } from './controls/control-group.ts'

/** What has come for the phone, over the app. A press puts it away. */
export function Notifications({ phone, state }: ControlProps) {
  // Filters the list as it is at the press, not as it was drawn, so that a notification that came
  // in between isn't lost.
  const putAway = (id: number) =>
    state.change({ notifications: state.current.notifications.filter(notification => notification.id !== id) })
  return (
    <ul className="notifications" aria-label="Notifications">
      {phone.notifications.map(({ id, content }) => (
        <li key={id}>
          <button type="button" className="notification" onClick={() => putAway(id)}>
            {['title', 'text', 'message', 'body']
              .flatMap(part => (content[part] ? [String(content[part])] : []))
              .join(': ')}
          </button>
        </li>
      ))}
    </ul>
  )
}
