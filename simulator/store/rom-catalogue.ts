const GB = 1_000_000_000

/** The systems that the carrier offers its stores. */
const known: {
  device: [os: string, make: string, model: string]
  version: string
  level?: string
  build: string
  size: number
}[] = [
  { device: ['android', 'samsung', 'sm-s901b'], version: '13', level: '33', build: 'S901BXXU4CWL2', size: 5.9 * GB },
  { device: ['android', 'samsung', 'sm-s901b'], version: '14', level: '34', build: 'S901BXXU7DXA1', size: 6.4 * GB },
  { device: ['ios', 'apple', 'iphone 14'], version: '18.1', build: '22B83', size: 8.1 * GB },
]

export type Rom = (typeof known)[number] & { id: string; sha256: string }

const roms: Rom[] = known.map(rom => {
  const id = `${rom.device[2].replace(/\W/g, '-')}_${rom.build}`
  return { ...rom, id, sha256: checksum(id) }
})

/** By its address, or by the identifier at the end of that. */
export function findRom(address: string): Rom | undefined {
  return roms.find(({ id }) => id === address.replace(/^lrm:\/\/file\//, ''))
}

/** The systems for these devices: of one system, of one make, or a single model. */
export function findRoms(place: string[] = []) {
  const wanted = place.map(part => part.toLowerCase())
  const devices = new Map(
    roms
      .filter(({ device }) => wanted.every((part, index) => !part || device[index] === part))
      .map(({ device }) => [device.join(), device]),
  )
  return [...devices].map(([key, device]) => ({
    identifiers: { device, account: ['kintavo'] },
    data: {
      metadata: Object.fromEntries(
        roms.filter(rom => rom.device.join() === key).map(rom => [`lrm://file/${rom.id}`, describe(rom)]),
      ),
    },
  }))
}

function describe({ device: [os, make], version, build, size, sha256 }: Rom) {
  const ofRom = { make, os, osVersion: version, sizeInBytes: size, sha256 }
  if (make !== 'samsung') return ofRom
  return {
    ...ofRom,
    basebandVersion: build,
    carrier: 'Kintavo',
    pda: `AP_${build}.tar.md5`,
    phone: `CP_${build}.tar.md5`,
    csc: `CSC_KTV_${build}.tar.md5`,
    etc: `BL_${build}.tar.md5`,
  }
}

/** Digits that look like those of a real file, and are the same each time. */
function checksum(text: string): string {
  let hash = 7
  const digits = Array.from({ length: 64 }, (_, place) => {
    hash = (hash * 31 + text.charCodeAt(place % text.length)) % 65_521
    return (hash % 16).toString(16)
  })
  return digits.join('')
}
