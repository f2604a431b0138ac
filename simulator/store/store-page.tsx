/*
 * Shows a store's computer: the app in a frame, and beside it a bench with settings, boxes and
 * phones. An effect builds a phone object from the computer's state and the computer's services,
 * and lets it answer the app in the frame. The phones on the bench have states of their own.
 */
import { useEffect, useRef, useState } from 'react'
import { answerApp } from '../host/app-line.ts'
import { LookChoice } from '../host/controls/look-choice.tsx'
import { Switches } from '../host/controls/switches.tsx'
import { createPhone, type Surroundings } from '../phone/phone.ts'
import type { PhoneState, SharedState } from '../phone/phone-state.ts'
import { unattended } from '../phone/unattended.ts'
import { BenchPhone } from './bench-phone.tsx'
import { Boxes } from './boxes.tsx'
import { computerServices } from './services/index.ts'

interface StorePageProps {
  computer: SharedState
  /**
   * The names serve as React keys, so no two phones may share one.
   */
  phones: { name: string; state: SharedState }[]
}

/** The app on the whole screen of a store's computer, and beside it the bench with the phones that hands plug in. */
export function StorePage({ computer, phones }: StorePageProps) {
  const frame = useRef<HTMLIFrameElement>(null)
  // Changes only the class and the button's text. The bench stays mounted, so its components keep
  // their state while it is hidden.
  const [isBenchShown, showBench] = useState(true)

  useEffect(() => {
    const surroundings: Surroundings = {
      ...unattended(computer),
      // These two members follow the spread, so they win over members of the same name from
      // `unattended`.
      askPermission: async () => 'granted',
      openAddress: address => void window.open(address, '_blank', 'noreferrer'),
    }
    const phone = createPhone(surroundings, computerServices())
    // Effects run after the frame is in the page, so the ref is filled by now. What `answerApp`
    // returns is the effect's cleanup, which React runs on unmount or before connecting another
    // `computer`.
    return answerApp(surroundings, { phone, frame: frame.current, name: 'computer', isComputer: true })
  }, [computer])

  // Takes the place of `computer.change` for the switches, so flipping one also reloads the page.
  // The change has to come first, as the reload ends this page.
  const restartWith = (changes: Partial<PhoneState>) => {
    computer.change(changes)
    window.location.reload()
  }
  return (
    <main className={isBenchShown ? 'store' : 'store without-bench'}>
      <iframe
        className="store-screen"
        ref={frame}
        src="./app/"
        name="app"
        title="Quillor"
        allow="camera; microphone; fullscreen; clipboard-write"
      />
      <button type="button" className="button bench-switch" onClick={() => showBench(!isBenchShown)}>
        {isBenchShown ? 'Hide the bench' : 'Show the bench'}
      </button>
      <aside className="bench" aria-label="Bench">
        <h1 className="bench-title">The bench</h1>
        <p className="quiet">Plug a phone into one of the boxes, as a clerk in the store does.</p>
        <a className="link" href="../">
          Back to the simulated phone
        </a>
        <LookChoice look={computer.current.look} restartWith={restartWith} />
        <Switches
          labels={{ onScreenKeyboard: 'On-screen keyboard' }}
          phone={computer.current}
          state={{ ...computer, change: restartWith }}
        />
        <Boxes />
        {phones.map(({ name, state }) => (
          <BenchPhone key={name} state={state} others={phones.map(phone => phone.state)} />
        ))}
      </aside>
    </main>
  )
}
