import type { TablePicture } from '#contracts/cards'
import { formatDate } from '#shared'

/** A photo as the cloud keeps it: "354078122334012_0917_front.jpg", or whatever its tags say. */
export interface KeptPhoto {
  key?: string | null
  url?: string | null
  date?: string | null
  tags?: { key: string | null; value: string | null }[] | null
}

/** The photos that were taken of a phone in one go. */
export interface PhotoSession {
  id: string
  /** When the newest of them was taken, as the table shows it. */
  taken: string
  /** The same, as the names of files have it. */
  date: string
  process: string
  photos: TablePicture[]
}

/** The sessions that these photos are from, newest first. */
export function groupPhotos(kept: readonly KeptPhoto[]): PhotoSession[] {
  const sessions = new Map<string, PhotoSession>()
  for (const { key, url, date, tags } of kept.toSorted((one, other) => timeOf(other) - timeOf(one))) {
    const tag = (name: string) => tags?.find(each => each.key === name)?.value
    const id = tag('sessionid') ?? ''
    const session = sessions.get(id) ?? {
      id,
      taken: formatDate(date, 'D MMM YYYY, HH:mm'),
      date: formatDate(date, 'MM/DD/YYYY HH:mm'),
      process: tag('process') ?? '',
      photos: [],
    }
    session.photos.push({ url: url ?? '', caption: tag('side') ?? key?.split('_')[2]?.split('.')[0] ?? '' })
    sessions.set(id, session)
  }
  for (const { photos } of sessions.values()) {
    photos.sort((one, other) => one.caption.localeCompare(other.caption))
  }
  return [...sessions.values()]
}

const timeOf = ({ date }: KeptPhoto) => Date.parse(date ?? '') || 0
