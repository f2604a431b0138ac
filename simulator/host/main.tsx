import '@fontsource-variable/figtree'
import '@fontsource/material-icons'
import './host.css'
import { createRoot } from 'react-dom/client'
import { HostPage } from './host-page.tsx'
import { keptPhone } from './kept-phone.ts'

createRoot(document.getElementById('page') as HTMLElement).render(<HostPage state={keptPhone()} />)
