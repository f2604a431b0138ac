import { type Zippable, zipSync } from 'fflate'
import { toBase64 } from '#shared'
import { createFlowLogger } from '../../toolkit/index.ts'

const log = createFlowLogger('zip')

export interface ArchiveFolder {
  name: string
  files: { url: string; fileName: string }[]
  folders?: ArchiveFolder[]
}

/** Hears the path of a file that couldn't be had. */
type OnMissing = (path: string) => void

/** Packs files into a ZIP archive, as base64 text. One that can't be had is left out; without any there is no archive. */
export async function createZipArchive(
  { folders }: { folders: ArchiveFolder[] },
  onMissing: OnMissing = () => {},
): Promise<string> {
  const packed = await Promise.all(folders.map(folder => pack(folder, onMissing)))
  if (packed.every(({ isEmpty }) => isEmpty)) throw new Error('None of the files could be loaded')
  // Pictures don't get any smaller.
  return toBase64(zipSync(byName(packed.map(({ entry }) => entry)), { level: 0 }))
}

type Entry = [name: string, content: Zippable | Uint8Array]

async function pack(
  { name, files, folders = [] }: ArchiveFolder,
  onMissing: OnMissing,
): Promise<{ entry: Entry; isEmpty: boolean }> {
  const missesInside = (path: string) => onMissing(`${name}/${path}`)
  const [loaded, nested] = await Promise.all([
    Promise.all(files.map(file => load(file, missesInside))),
    Promise.all(folders.map(folder => pack(folder, missesInside))),
  ])
  const inside = [...nested.map(({ entry }) => entry), ...loaded.flat()]
  return {
    entry: [name, byName(inside)],
    isEmpty: loaded.flat().length === 0 && nested.every(({ isEmpty }) => isEmpty),
  }
}

async function load({ url, fileName }: ArchiveFolder['files'][number], onMissing: OnMissing): Promise<Entry[]> {
  try {
    const response = await fetch(url, { cache: 'no-cache' })
    if (!response.ok) throw new Error(`${fileName}: status ${response.status}`)
    return [[fileName, new Uint8Array(await response.arrayBuffer())]]
  } catch (error) {
    log.logError(error)
    onMissing(fileName)
    return []
  }
}

/** What lies in one folder. Names come from outside: each stays in its place, and none takes that of another. */
function byName(entries: Entry[]): Zippable {
  const taken = new Set<string>()
  const named = entries.map(([name, content]): Entry => {
    const [, stem = '', extension = ''] = /^(.*?)(\.[^.]*)?$/.exec(safeName(name)) ?? []
    let free = stem + extension
    for (let count = 2; taken.has(free.toLowerCase()); count += 1) free = `${stem} (${count})${extension}`
    taken.add(free.toLowerCase())
    return [free, content]
  })
  return Object.fromEntries(named)
}

/** A name that every computer takes for that of one file or folder. */
function safeName(name: string): string {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: no computer takes them
  const plain = name.replace(/[\\/:*?"<>|\x00-\x1f]/g, '-').replace(/^[\s.]+|[\s.]+$/g, '')
  return plain || 'unnamed'
}
