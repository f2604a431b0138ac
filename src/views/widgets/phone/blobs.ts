import { use } from 'react'
import { sharedComputerContext } from './shared-computer-context.ts'

/** The file that a base64 text stands for. */
export async function base64ToBlob(base64: string, mediaType = ''): Promise<Blob> {
  const response = await fetch(`data:${mediaType};base64,${base64}`)
  return response.blob()
}

/** An address of the file for links on this page. It holds the file until `URL.revokeObjectURL`. */
export function createBlobUrl(blob: Blob): string {
  return URL.createObjectURL(blob)
}

/** Gives a file the address to keep it from. Web views of phones leave that to the host app, which gets only `data:` addresses. */
export function useAddressToKeep(): (file: Blob) => Promise<string> {
  return use(sharedComputerContext) ? async file => createBlobUrl(file) : createDataUrl
}

function createDataUrl(file: Blob): Promise<string> {
  const reader = new FileReader()
  reader.readAsDataURL(file)
  return new Promise((resolve, reject) => {
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = () => reject(reader.error)
  })
}

/** Has the browser keep the file at that address, under that name. */
export function saveFile(address: string, name: string): void {
  Object.assign(document.createElement('a'), { href: address, download: name }).click()
  // The browser reads it a moment later.
  setTimeout(() => URL.revokeObjectURL(address), 60_000)
}
