/*
 * Makes this tab's phone, passes it to followBrowser, and draws the host page around that same
 * state object.
 */
import '@fontsource-variable/figtree'
import '@fontsource/material-icons'
import './host.css'
import { createRoot } from 'react-dom/client'
import { followBrowser } from '../phone/follow-browser.ts'
import { HostPage } from './host-page.tsx'
import { keptPhone } from './kept-phone.ts'

const state = keptPhone()
followBrowser(state)
createRoot(document.getElementById('page') as HTMLElement).render(<HostPage state={state} />)
