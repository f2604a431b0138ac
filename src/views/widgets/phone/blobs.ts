/** The file that a base64 text stands for. */
export async function base64ToBlob(base64: string, mediaType = ''): Promise<Blob> {
  const response = await fetch(`data:${mediaType};base64,${base64}`)
  return response.blob()
}

/** An address of the file for links on this page. It holds the file until `URL.revokeObjectURL`. */
export function createBlobUrl(blob: Blob): string {
  return URL.createObjectURL(blob)
}
