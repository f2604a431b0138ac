import '@fontsource-variable/figtree'
import '../host/host.css'
import { createRoot } from 'react-dom/client'
import { initializeNativeClientSets } from '#native'
import { answerApp } from '../host/app-line.ts'
import { shareState } from '../phone/phone-state.ts'
import { readyPhones } from '../phone/ready-phones.ts'
import { unattended } from '../phone/unattended.ts'
import { ExpertPage } from './expert-page.tsx'

// The expert's computer has services of its own, among them the configuration that says where the relay is.
answerApp(unattended(shareState(readyPhones['Healthy Android']())))
initializeNativeClientSets(window.nativeConfiguration)
createRoot(document.getElementById('page') as HTMLElement).render(<ExpertPage />)
