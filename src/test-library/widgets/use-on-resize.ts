import { useEffect, useEffectEvent } from 'react'

/** Hears when the page has got another size, as when the phone is turned: what was somewhere on it may be out of reach. */
export function useOnResize(onResize: () => void): void {
  const tell = useEffectEvent(onResize)
  useEffect(() => {
    let size = pageSize()
    const listener = () => {
      if (pageSize() === size) return
      size = pageSize()
      tell()
    }
    window.addEventListener('resize', listener)
    return () => window.removeEventListener('resize', listener)
  }, [])
}

const pageSize = () => `${window.innerWidth} ${window.innerHeight}`
