/** The file that a base64 text stands for. */
export async function base64ToBlob(base64: string, mediaType = ''): Promise<Blob> {
  const response = await fetch(`data:${mediaType};base64,${base64}`)
  return response.blob()
}

/** An address of the file for links on this page. It holds the file until `URL.revokeObjectURL`. */
export function createBlobUrl(blob: Blob): string {
  return URL.createObjectURL(blob)
}

/** Has the browser keep the file, under that name. */
export function saveFile(file: Blob, name: string): void {
  const address = createBlobUrl(file)
  Object.assign(document.createElement('a'), { href: address, download: name }).click()
  // The browser reads it a moment later.
  setTimeout(() => URL.revokeObjectURL(address), 60_000)
}
