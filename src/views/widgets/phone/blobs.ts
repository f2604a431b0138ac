import { use, useEffect, useEffectEvent, useState } from 'react'
import { toBase64 } from '#shared'
import { sharedComputerContext } from './shared-computer-context.ts'

/** The file that a base64 text stands for. */
export async function base64ToBlob(base64: string, mediaType = ''): Promise<Blob> {
  const response = await fetch(`data:${mediaType};base64,${base64}`)
  return response.blob()
}

/** Gives a file the address to keep it from. Web views of phones leave that to the host app, which gets only `data:` addresses. */
export function useAddressToKeep(): (file: Blob) => Promise<string> {
  return use(sharedComputerContext) ? async file => URL.createObjectURL(file) : createDataUrl
}

async function createDataUrl(file: Blob): Promise<string> {
  return `data:${file.type};base64,${toBase64(new Uint8Array(await file.arrayBuffer()))}`
}

/** The address of a file that is made anew for each subject, once it is there. */
export function useFileAddress(subject: unknown, makeFile: () => Promise<Blob | undefined>): string | undefined {
  const [address, setAddress] = useState<string>()
  const addressOf = useAddressToKeep()
  const make = useEffectEvent(async () => {
    const file = await makeFile()
    return file && addressOf(file)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: of the same subject, there is one file
  useEffect(() => {
    let made: string | undefined
    let isGone = false
    const release = () => made && URL.revokeObjectURL(made)
    make().then(link => {
      made = link
      if (isGone) release()
      else setAddress(link)
    }, console.warn)
    return () => {
      isGone = true
      release()
    }
  }, [subject])
  return address
}

/** Has the browser keep the file at that address, under that name. */
export function saveFile(address: string, name: string): void {
  Object.assign(document.createElement('a'), { href: address, download: name }).click()
  // The browser reads it a moment later.
  setTimeout(() => URL.revokeObjectURL(address), 60_000)
}
