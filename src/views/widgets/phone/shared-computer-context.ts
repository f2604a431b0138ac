import { createContext } from 'react'

/** Whether many people work here, one after the other, as on a store's computer. */
export const sharedComputerContext = createContext(false)
