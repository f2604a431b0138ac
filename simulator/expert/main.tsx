import '@fontsource-variable/figtree'
import '../host/host.css'
import { createRoot } from 'react-dom/client'
import { initializeNativeClientSets } from '#native'
import { answerApp } from '../host/app-line.ts'
import { shareState } from '../phone/phone-state.ts'
import { readyPhones } from '../phone/ready-phones.ts'
import { ExpertPage } from './expert-page.tsx'

// The expert's computer has services of its own, among them the configuration that says where the relay is.
answerApp({
  state: shareState(readyPhones['Healthy Android']()),
  askPermission: async () => 'refused',
  openAddress() {},
  openScreen() {},
  leadThrough: async () => false,
  testWithCustomer: async () => 'skip',
})
initializeNativeClientSets(window.nativeConfiguration)
createRoot(document.getElementById('page') as HTMLElement).render(<ExpertPage />)
