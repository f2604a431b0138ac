import { createContext } from 'react'

/** The element that dialogs cover, where that is not the whole page: what stands beside it can still be used. */
export const dialogPlace = createContext<HTMLElement | null>(null)
