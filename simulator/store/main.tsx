/*
 * Opens the store as this tab kept it, shares the state of computer and phones, and draws the
 * page. Each change of any of them writes the whole store again.
 */
import '@fontsource-variable/figtree'
import '@fontsource/material-icons'
import '../host/host.css'
import './store.css'
import { createRoot } from 'react-dom/client'
import { followBrowser } from '../phone/follow-browser.ts'
import { shareState } from '../phone/phone-state.ts'
import { keepStore, keptStore, type ReadyPhone } from './kept-store.ts'
import { StorePage } from './store-page.tsx'

const kept = keptStore()
const computer = shareState(kept.computer)
const phones = Object.entries(kept.phones).map(([name, phone]) => {
  // Whatever ran on it stopped when this page was left.
  return { name: name as ReadyPhone, state: shareState({ ...phone, agentRuns: false, appWanted: false }) }
})

function keep(): void {
  keepStore({
    computer: computer.current,
    phones: Object.fromEntries(phones.map(({ name, state }) => [name, state.current])),
  })
}
for (const state of [computer, ...phones.map(({ state }) => state)]) {
  followBrowser(state)
  state.listen(keep)
}
// Kept once before anything changes, so that a new store is there on reload, and the apps stopped
// above are kept as stopped.
keep()
createRoot(document.getElementById('page') as HTMLElement).render(<StorePage computer={computer} phones={phones} />)
