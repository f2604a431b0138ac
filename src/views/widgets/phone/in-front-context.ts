import { createContext } from 'react'

/** Whether people see the place of this view, which may be one counter of several on a store's screen. */
export const inFrontContext = createContext(true)
