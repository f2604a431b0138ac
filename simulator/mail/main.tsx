import '@fontsource-variable/figtree'
import '../host/host.css'
import './mail.css'
import { createRoot } from 'react-dom/client'
import { initializeNativeClientSets } from '#native'
import { answerApp } from '../host/app-line.ts'
import { keptPhone } from '../host/kept-phone.ts'
import { findDocument } from '../phone/documents.ts'
import { shareState } from '../phone/phone-state.ts'
import { unattended } from '../phone/unattended.ts'
import { MailPage } from './mail-page.tsx'

// Reports are made by the maker's cloud, with the app's own flow and a configuration that wants mails. A page stands in for it.
const { current: phone } = keptPhone()
const name = 'flows/timeline/generateReport'
const report = findDocument(phone, name) as { options?: object } | undefined
// One look knows the mails of brands.
const templateName = phone.look === 'tessaline' ? 'olvane' : 'Mail'
const forMails = { ...report, options: { ...report?.options, templateName } }
answerApp(unattended(shareState({ ...phone, documents: { ...phone.documents, [name]: forMails } })))
initializeNativeClientSets(window.nativeConfiguration)
createRoot(document.getElementById('page') as HTMLElement).render(<MailPage token={phone.token} />)
