import { apiRoot } from '#device'
import type { FlashRomMetadata } from './flash-document.ts'

/** Whether the file on this computer is the one that was meant, as far as the configuration says what that is like. */
export async function isIntact(romUri: string, { sizeInBytes, sha256 }: FlashRomMetadata): Promise<boolean> {
  if (sizeInBytes === undefined && sha256 === undefined) return true
  const [file] = await apiRoot.api.lrm.getResources([romUri]).promise()
  if (!file) return false
  const hasSize = sizeInBytes === undefined || file.totalSizeInBytes === sizeInBytes
  return hasSize && (sha256 === undefined || file.sha256?.toLowerCase() === sha256.toLowerCase())
}
