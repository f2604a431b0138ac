import { useEffect, useEffectEvent, useState } from 'react'
import type { VantrelInstance } from '#device'
import { log } from '../../widgets/index.ts'

/**
 * The configured pictures, by the names of their parameters. Animations are fetched beforehand, each for itself, so that they
 * are there when their key is.
 */
export function useLoadedPictures(params: object, vantrel: VantrelInstance) {
  const [loaded, setLoaded] = useState<Record<string, string>>({})
  const pictures = params as Record<string, string | undefined>
  const load = useEffectEvent(() => {
    const names = Object.keys(pictures).filter(name => /^(instructionImage.*|successImage)$/.test(name))
    for (const address of new Set(names.map(name => pictures[name]))) {
      if (!address || !isAnimation(address)) continue
      const keep = (body: unknown) =>
        setLoaded(known => ({ ...known, [address]: typeof body === 'string' ? body : JSON.stringify(body) }))
      vantrel.api.net.http
        .getRequest(address)
        .promise()
        .then(keep, error => log('An animation could not be fetched', error))
    }
  })
  useEffect(() => load(), [])
  return (name: string): string | undefined => {
    const address = pictures[name]
    return address && isAnimation(address) ? loaded[address] : address
  }
}

const isAnimation = (address: string) => /\.(json|lottie)$/i.test(address)
