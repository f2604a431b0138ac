import { createContext } from 'react'

/** Whether text fields open the on-screen keyboard, as they do on a store's kiosk. */
export const virtualKeyboardContext = createContext(false)
