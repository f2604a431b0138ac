import { type CSSProperties, useEffect } from 'react'
import { createPortal } from 'react-dom'
import { tellHostApp } from './host-app.ts'

/** Whether the customer has just opened the app again from here. They want all of it, not the journey it was opened for. */
export function isOpenedAgain(): boolean {
  const { isOpenedAgain = false, ...others } = history.state ?? {}
  history.replaceState(others, '')
  return isOpenedAgain
}

function openAgain(): void {
  history.replaceState({ ...history.state, isOpenedAgain: true }, '')
  location.reload()
}

interface StartPageProps {
  title: string
  message?: string
  /** What went wrong, for whoever helps the customer. */
  detail?: string | undefined
  action: string
}

/** What the customer reads when the app is not running: why, and the way back in. */
export function StartPage({ title, message, detail, action }: StartPageProps) {
  useEffect(() => tellHostApp('finishSplash'), [])
  return (
    <section role="alert" style={page}>
      <h1 style={{ margin: 0, fontSize: '1.75rem' }}>{title}</h1>
      {message && <p style={{ margin: 0 }}>{message}</p>}
      <button type="button" style={button} onClick={openAgain}>
        {action}
      </button>
      {detail && <small>{detail}</small>}
    </section>
  )
}

/** Says over the running app that it waits for the services of its machine, which it can do nothing without. */
export function LostConnection({ machine }: { machine: string }) {
  return createPortal(
    <div role="status" style={notice}>
      <strong>We can't reach your {machine} right now</strong>
      <br />
      This page stays as it is. The app keeps trying.
    </div>,
    document.body,
  )
}

/** Styled on its own: it must show also when there is no theme. */
const page: CSSProperties = {
  display: 'grid',
  gap: 16,
  justifyItems: 'start',
  padding: '48px 24px',
  font: '1rem/1.5 KINTAVODrevantSans, system-ui, sans-serif',
  color: '#16202e',
}
/** Over the app's own dialogs, and in nobody's way. */
const notice: CSSProperties = {
  position: 'fixed',
  insetInline: 16,
  bottom: 16,
  zIndex: 1600,
  maxWidth: 400,
  boxSizing: 'border-box',
  margin: '0 auto',
  padding: '12px 20px',
  borderRadius: 16,
  font: page.font,
  color: '#fff',
  background: '#16202e',
  pointerEvents: 'none',
}
const button: CSSProperties = {
  minHeight: 48,
  padding: '0 24px',
  border: 0,
  borderRadius: 24,
  font: 'inherit',
  fontWeight: 600,
  color: '#fff',
  background: '#0059b9',
}
