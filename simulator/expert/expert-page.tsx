import { QRCodeSVG } from 'qrcode.react'
import { type FormEvent, useEffect, useState } from 'react'
import { apiRoot, type Device, type PortMonitor } from '#device'
import { DeviceQueryField as Fact } from '#shared'

const facts = {
  Make: Fact.Make,
  Model: Fact.Model,
  System: Fact.OS,
  Version: Fact.OSVersion,
  IMEI: Fact.IMEI,
  'Battery level': Fact.BatteryLevel,
}

interface Session {
  device: Device
  end(): void
}

/** The other side of remote help: its code and the customer's lead to the same session. */
export function ExpertPage() {
  const [code, setCode] = useState('')
  const [problem, setProblem] = useState('')
  const [session, setSession] = useState<Session>()
  const [port, setPort] = useState<{ monitor: PortMonitor }>()

  useEffect(() => {
    let stop = () => {}
    void apiRoot.api.deviceManager.getByMapping({ 0: {} }).then(ports => {
      const monitor = ports.getKit(0).monitor()
      monitor.remoteDetails(({ id }) => setCode(id))
      monitor.remote(({ device, emitter }) => {
        setProblem('')
        setSession({ device, end: () => void emitter.callFinishSession() })
      })
      monitor.removed(() => setSession(undefined))
      monitor.error(error => setProblem(`No phone can be reached: ${error}`))
      setPort({ monitor })
      stop = () => void monitor.callStop()
    })
    return () => stop()
  }, [])

  const enter = (submission: FormEvent<HTMLFormElement>) => {
    submission.preventDefault()
    const entered = new FormData(submission.currentTarget).get('code')
    setProblem('')
    port?.monitor.callRemoteConnect(String(entered).replace(/\D/g, ''))
  }
  return (
    <main className="expert">
      <h1 className="title">The expert's page</h1>
      {session ? (
        <>
          <p role="status">A phone is connected.</p>
          <Facts device={session.device} />
          <button type="button" className="button" onClick={session.end}>
            End the session
          </button>
        </>
      ) : (
        <>
          <p className="quiet">Have the customer enter this code, or enter the one that they read out.</p>
          <output className="expert-code" aria-label="Your code">
            {code.replace(/\d{3}(?=\d)/g, '$&-')}
          </output>
          {code && <QRCodeSVG value={JSON.stringify({ id: code })} title="Your code as a picture" size={160} />}
          <form className="buttons" onSubmit={enter}>
            <label className="setting">
              The customer's code
              <input name="code" className="choice" inputMode="numeric" autoComplete="off" required />
            </label>
            <button type="submit" className="button">
              Connect
            </button>
          </form>
          <p role="alert">{problem}</p>
        </>
      )}
    </main>
  )
}

/** What the phone tells of itself. */
function Facts({ device }: { device: Device }) {
  const [answers, setAnswers] = useState<Partial<Record<Fact, unknown>>>({})
  useEffect(() => {
    device.query(Object.values(facts)).then(setAnswers, console.warn)
  }, [device])
  return (
    <dl className="expert-facts">
      {Object.entries(facts).map(([name, fact]) => (
        <div key={name}>
          <dt>{name}</dt>
          <dd>{String(answers[fact] ?? '…')}</dd>
        </div>
      ))}
    </dl>
  )
}
