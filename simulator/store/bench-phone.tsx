/*
 * Draws one phone of the bench with what hands can do to it: plug it in, answer its questions,
 * flip its switches. Buttons change the shared state, and layOnBench listens to that same state to
 * tell the computer what came to its ports or left them. Services of the computer then change the
 * state in turn, and the page redraws from it. The store's app gets its frame while agentRuns and
 * appWanted both hold and the phone is not busy with its system.
 */
import { useEffect, useMemo, useRef, useSyncExternalStore } from 'react'
import { answerApp } from '../host/app-line.ts'
import { Switches } from '../host/controls/switches.tsx'
import { ScreenOverApp } from '../host/screen-over-app.tsx'
import { usePhoneScreens } from '../host/use-phone-screens.ts'
import { createPhone } from '../phone/phone.ts'
import type { PhoneState, SharedState } from '../phone/phone-state.ts'
import { layOnBench, places } from './cables.ts'
import { isBusyWithSystem } from './system.ts'
import { SystemKeys, SystemScreen } from './system-screen.tsx'

/** What keeps others out of the phone, as its owner knows it. */
const locks = {
  android: { screenLock: 'Screen lock', resetLock: 'Reset lock' },
  ios: { screenLock: 'Screen lock', findMyPhone: 'Find my phone' },
}

interface BenchPhoneProps {
  state: SharedState
  /** All phones of the bench: a cable takes one. */
  others: SharedState[]
}

/** A phone on the bench, with its screen as soon as there is something on it. */
export function BenchPhone({ state, others }: BenchPhoneProps) {
  const phone = useSyncExternalStore(state.listen, () => state.current)
  const { screen, surroundings, closeScreen } = usePhoneScreens(state)
  // Kept between renders, because the effect below depends on it: a new simulated phone would take
  // the old one off its cable and plug it in again, which also sets agentRuns to false.
  const simulated = useMemo(() => createPhone(surroundings), [surroundings])
  // The effect hands back the way off the bench, so a phone that leaves the page is unplugged too.
  useEffect(() => layOnBench({ state, phone: simulated }), [state, simulated])

  const plugInto = (box: number, port: number) => {
    // Whoever is in the place leaves first. Cables are kept by place, so unplugging the old phone
    // after the new one came would delete the new one's cable.
    for (const { current, change } of others) {
      // A missing port counts as 1, as it does in layOnBench: a phone with box 4 and no port is in
      // the way of "4 old", but not of "4 new".
      if (current.box === box && (current.port ?? 1) === port) change({ box: undefined })
    }
    state.change({ box, port })
  }
  return (
    <section className="bench-phone" aria-label={phone.friendlyName}>
      <h2 className="bench-name">{phone.friendlyName}</h2>
      {phone.box ? (
        <button type="button" className="button" onClick={() => state.change({ box: undefined })}>
          Unplug from box {phone.box}
        </button>
      ) : (
        <div className="plug">
          Plug into
          {places.map(({ box, port, name }) => (
            <button
              key={name}
              type="button"
              className="button"
              aria-label={`Plug into box ${name}`}
              onClick={() => plugInto(box, port)}
            >
              {name}
            </button>
          ))}
        </div>
      )}
      {!isBusyWithSystem(phone) && <Owner phone={phone} state={state} />}
      <Switches labels={{ simInserted: 'SIM card' }} phone={phone} state={state} />
      {phone.agentRuns && <Switches labels={locks[phone.operatingSystem]} phone={phone} state={state} />}
      <SystemKeys phone={phone} state={state} />
      {(phone.agentRuns || screen || isBusyWithSystem(phone)) && (
        <div className="small-phone">
          <div className="screen">
            {isBusyWithSystem(phone) ? (
              <SystemScreen phone={phone} />
            ) : phone.agentRuns && phone.appWanted ? (
              <AppOnPhone surroundings={surroundings} simulated={simulated} phone={phone} />
            ) : (
              <p className="agent-page">
                <img src="../app/quillor.svg" alt="" width="72" />
                Connected to the store's computer
              </p>
            )}
            {screen && <ScreenOverApp screen={screen} state={state} close={closeScreen} />}
          </div>
        </div>
      )}
    </section>
  )
}

/** What the phone asks its owner about the computer, and what they can do about it. */
function Owner({ phone, state }: { phone: PhoneState; state: SharedState }) {
  const { operatingSystem, box, usbDebugging, trustsComputer, agentRuns } = phone
  // An iPhone goes through steps: nothing without a cable, then the question of trust, then the
  // button that starts the app, then nothing again once it runs.
  if (operatingSystem === 'ios') {
    if (!box) return null
    if (!trustsComputer) {
      return (
        <Question text="Trust This Computer?" answer="Trust" onAnswer={() => state.change({ trustsComputer: true })} />
      )
    }
    return agentRuns ? null : (
      <button type="button" className="button" onClick={() => state.change({ agentRuns: true })}>
        Open Quillor on the iPhone
      </button>
    )
  }
  // An Android shows its switch even without a cable. The question needs a box, USB debugging and
  // no trust yet; the answer sets trustsComputer, which lets adb's shell through.
  return (
    <>
      <Switches labels={{ usbDebugging: 'USB debugging' }} phone={phone} state={state} />
      {box && usbDebugging && !trustsComputer && (
        <Question text="Allow USB debugging?" answer="Allow" onAnswer={() => state.change({ trustsComputer: true })} />
      )}
    </>
  )
}

/**
 * There is no button to refuse. The question stays until the state changes, by its answer or by
 * pulling the cable.
 */
function Question({ text, answer, onAnswer }: { text: string; answer: string; onAnswer(): void }) {
  return (
    <div className="owner-question" role="alertdialog" aria-label={text}>
      <b>{text}</b>
      <button type="button" className="button" onClick={onAnswer}>
        {answer}
      </button>
    </div>
  )
}

interface AppOnPhoneProps {
  /**
   * Both types are taken from the functions that use or make the values, so they follow when those
   * change.
   */
  surroundings: Parameters<typeof answerApp>[0]
  simulated: ReturnType<typeof createPhone>
  phone: PhoneState
}

/** The store's app on the phone. It shows the tests that a person does there. */
function AppOnPhone({ surroundings, simulated, phone }: AppOnPhoneProps) {
  const frame = useRef<HTMLIFrameElement>(null)
  // React fills the ref before it runs effects, so frame.current is the iframe here. The effect
  // depends on the serial number and not on the whole phone: otherwise each change of state, such
  // as a switch, would set up the answering anew.
  useEffect(
    () => answerApp(surroundings, { phone: simulated, frame: frame.current, name: phone.serialNumber }),
    [surroundings, simulated, phone.serialNumber],
  )
  return <iframe className="app" ref={frame} src="../app/" title={`Quillor on the ${phone.friendlyName}`} />
}
