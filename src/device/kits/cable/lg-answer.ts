import { DeviceQueryField as Field } from '#shared'

/** Where the answer names the model, with the software version behind it, and where the IMEI. */
const modelStart = 7
const imeiStart = 48

/** What an LG phone's diagnostic port tells of the phone: texts that each end with a zero. */
export function readLgAnswer(bytes: number[]) {
  const textAt = (start: number, limit = bytes.length) => {
    const end = bytes.indexOf(0, start)
    return end < 0 || end >= limit ? [] : bytes.slice(start, end)
  }
  const model = textAt(modelStart)
  let versionStart = modelStart + model.length
  while (versionStart < imeiStart && !bytes[versionStart]) versionStart += 1
  return {
    [Field.Model]: decoded(model),
    [Field.BasebandVersion]: decoded(textAt(versionStart, imeiStart)),
    [Field.IMEI]: decoded(textAt(imeiStart)),
  }
}

/** Bytes that are no text are left out. */
function decoded(bytes: number[]): string {
  return new TextDecoder().decode(Uint8Array.from(bytes)).replace(/\uFFFD/g, '')
}
