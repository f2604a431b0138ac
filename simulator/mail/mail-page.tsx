/*
 * Lists the mails from the cloud's mailbox and shows the chosen one in a frame. Choosing a mail
 * first renders its report, if it has one, and only then sets the opened mail, so the previous one
 * stays visible meanwhile. The frame's empty sandbox keeps scripts in the mail from running.
 */
import { useEffect, useState } from 'react'
import type { Mail } from '../server/cloud/messaging.ts'
import { renderReport } from './render-report.tsx'

interface OpenedMail {
  mail: Mail
  subject: string
  html: string
}

/** What came for the customer by mail, in a program that knows neither scripts nor the app's styles. */
export function MailPage({ token }: { token: string }) {
  // Undefined until the first answer, so that "Nothing has come yet" appears only for a mailbox
  // known to be empty.
  const [mails, setMails] = useState<Mail[]>()
  const [opened, setOpened] = useState<OpenedMail>()

  useEffect(() => {
    const load = async () => {
      const answer = await fetch('/cloud/mailbox', { headers: { Authorization: `Bearer ${token}` } })
      setMails(await answer.json())
    }
    load().catch(console.error)
    // Coming back to the window asks again, which shows mails that arrived in the meantime.
    window.addEventListener('focus', load)
    return () => window.removeEventListener('focus', load)
  }, [token])

  // Without a report, the subject serves as the text too.
  const open = async (mail: Mail) => {
    const report = mail.report && (await renderReport(mail.report))
    setOpened({ mail, subject: report?.subject ?? mail.subject, html: report?.reportHtml ?? mail.subject })
  }
  return (
    <main className="mail">
      <section className="mail-list">
        <h1 className="title">Your mail</h1>
        {mails?.length === 0 && <p className="quiet">Nothing has come yet. Have a report sent in the app.</p>}
        {mails?.map(mail => (
          <button
            key={mail.id}
            type="button"
            className="mail-entry"
            aria-current={opened?.mail.id === mail.id}
            onClick={() => open(mail)}
          >
            <strong>{mail.subject}</strong>
            <br />
            To {mail.to}, {new Date(mail.time).toLocaleString()}
          </button>
        ))}
      </section>
      {opened && <iframe className="mail-text" title={opened.subject} srcDoc={opened.html} sandbox="" />}
    </main>
  )
}
