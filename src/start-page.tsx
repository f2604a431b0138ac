import { type CSSProperties, useEffect, useRef } from 'react'
import { createPortal } from 'react-dom'
import type { ownWords } from '#views'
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
export function LostConnection({ title, message }: Pick<StartPageProps, 'title' | 'message'>) {
  return createPortal(
    <div role="status" style={notice}>
      <strong>{title}</strong>
      <br />
      {message}
    </div>,
    document.body,
  )
}

/**
 * Whether the app's server has another version than this one, whose files may be gone: its page then begins with other code. A
 * server that can't be reached has none.
 */
export async function isRenewed(): Promise<boolean> {
  const code = document.querySelector('script[type=module]')?.getAttribute('src') ?? ''
  const response = await fetch(location.href, { cache: 'no-store' })
  return response.ok && !(await response.text()).includes(code)
}

interface NewVersionProps {
  words: ReturnType<typeof ownWords>
  warning: string
  onClose(): void
}

/** Offers, over the running app, to start its new version. */
export function NewVersion({ words, warning, onClose }: NewVersionProps) {
  const dialog = useRef<HTMLDialogElement>(null)
  useEffect(() => dialog.current?.showModal(), [])
  const close = () => dialog.current?.close()
  const start = () => {
    close()
    // Whoever has work that must go on says so, as when the page is closed.
    if (dispatchEvent(new Event('beforeunload', { cancelable: true }))) openAgain()
  }
  return (
    <dialog ref={dialog} aria-labelledby="new-version" style={card} onClose={onClose}>
      <div style={{ ...page, padding: 0 }}>
        <h2 id="new-version" style={{ margin: 0, fontSize: '1.25rem' }}>
          {words.isRenewed}
        </h2>
        {words.whyOpenAgain}
        {warning && <strong>{warning}</strong>}
        <button type="button" style={button} onClick={start}>
          {words.openAgain}
        </button>
        <button type="button" style={quietButton} onClick={close}>
          {words.close}
        </button>
      </div>
    </dialog>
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
const quietButton: CSSProperties = { ...button, color: '#0059b9', background: 'none' }
const card: CSSProperties = {
  width: 360,
  maxWidth: 'calc(100% - 32px)',
  boxSizing: 'border-box',
  padding: 24,
  border: 0,
  borderRadius: 24,
}
