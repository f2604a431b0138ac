import { useState } from 'react'

/** A dialog that closes as soon as it is answered, whenever its flow takes it away: `closeThen(() => done(…))`. */
export function useClosing() {
  const [open, setOpen] = useState(true)
  const closeThen = (answer: () => void) => {
    setOpen(false)
    answer()
  }
  return { open, closeThen }
}
