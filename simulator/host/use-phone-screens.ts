/*
 * Queues the screens that services ask for, and gives the host page the first one. A question
 * becomes a promise that the screen's answer settles; closing moves the queue on but settles
 * nothing.
 */
import { useMemo, useState } from 'react'
import { whenAborted } from '#shared'
import type { Surroundings } from '../phone/phone.ts'
import type { SharedState } from '../phone/phone-state.ts'
import type { PhoneScreen } from './screen-over-app.tsx'

/** What a phone shows in front of the app, one after another, and the surroundings that let its services ask for that. */
export function usePhoneScreens(state: SharedState) {
  const [screens, setScreens] = useState<PhoneScreen[]>([])
  // Kept for as long as the state is the same, so that effects that depend on it don't start over
  // at each drawing.
  const surroundings = useMemo((): Surroundings => {
    const show = (screen: PhoneScreen) => setScreens(waiting => [...waiting, screen])
    return {
      state,
      askPermission: permission => new Promise(answer => show({ permission, answer })),
      openAddress: address => show({ address }),
      openScreen: name => show({ screenName: name }),
      leadThrough: steps => new Promise(answer => show({ steps, answer })),
      testWithCustomer: (testName, signal) =>
        new Promise(answer => {
          // Kept in a variable because an abort finds this very object, wherever it waits in the
          // queue. An abort after the customer's answer changes nothing, as a promise settles
          // once.
          const screen = { testName, answer }
          show(screen)
          whenAborted(signal, () => {
            setScreens(waiting => waiting.filter(each => each !== screen))
            answer('skip')
          })
        }),
    }
  }, [state])
  return {
    screen: screens[0],
    surroundings,
    closeScreen: () => setScreens(([_, ...others]) => others),
    closeAll: () => setScreens([]),
  }
}
