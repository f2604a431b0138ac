import { keyframes } from 'tss-react'

/** Fades in: `animation: \`${appear} 150ms\``. */
export const appear = keyframes({ from: { opacity: 0 } })
