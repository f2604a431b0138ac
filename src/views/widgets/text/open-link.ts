import { createContext } from 'react'

/** Opens what a link of a text leads to, outside the app, where the view has no answer of its own. */
export const OpenLink = createContext<((address: string) => void) | undefined>(undefined)
