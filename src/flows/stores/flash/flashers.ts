import type { Device } from '#device'
import type { createVendorToolEmitter } from '#native'
import type { FlashRomMetadata } from './flash-document.ts'

/** A running installation: what the maker's tool says, how far it is, and the way to end it. */
export type FlashEmitter = ReturnType<typeof createVendorToolEmitter>

interface FlashOptions {
  hardFlash: boolean
  timeoutIntervalMs?: number | undefined
}

type Flasher = (
  device: Device,
  romUri: string,
  options: FlashOptions,
  metadata: FlashRomMetadata | undefined,
) => FlashEmitter

/** How the phones of each make get their system. */
export const flashersByMake: Partial<Record<string, Flasher>> = {
  samsung(device, romUri, _, metadata) {
    if (!metadata) throw new Error('(SamsungFlash) - rom metaData is undefined')
    const { pda, phone, csc, etc, ums, userData, toolId, ssDlLight } = metadata
    const parts = [pda, phone, csc, etc, ums, userData].map(part => fileName(part)) as Parts
    return device.api.samsung.flash(
      resourceAddress(romUri),
      ...parts,
      fileName(toolId) || 'odin',
      fileName(ssDlLight) || 'SS_DL_Light.dll',
    )
  },
  apple(device, romUri, { hardFlash, timeoutIntervalMs }) {
    const { apple } = device.api
    if (!apple) throw new Error('(AppleFlash) - the phone is on no cable')
    return apple.deviceRestore({ erase: hardFlash, romPath: resourceAddress(romUri), timeoutIntervalMs })
  },
}

type Parts = [pda: string, phone: string, csc: string, etc: string, ums: string, userData: string]

/** These names end up in the command line of a tool, which may only look beside the system's own files. */
function fileName(name = ''): string {
  if (name && !/^[\w+()][\w.+() -]*$/.test(name)) throw new Error(`"${name}" is no file name`)
  return name
}

function resourceAddress(romUri: string): string {
  if (!/^lrm:\/\/file\/[\w-][\w.-]*$/.test(romUri)) throw new Error(`"${romUri}" is no address of a system`)
  return romUri
}
