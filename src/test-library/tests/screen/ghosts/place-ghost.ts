/*
 * Finds a spot on the page for one picture of a given size. Each allowed position becomes a
 * region, and placeGhost draws a region and then a point in it, until isFree finds one clear of
 * the pictures already placed or the attempts run out. Names that fill an edge skip that check.
 * Nothing is remembered between calls, so the caller has to pass what it has placed so far.
 */
import { logError } from '../../../widgets/index.ts'
import { AvailableImagePosition, type Ghost } from './ghost-params.ts'

export interface Size {
  width: number
  height: number
}

export interface Placed extends Size {
  x: number
  y: number
}

/**
 * Bounds for the top left corner, not the area that the picture covers.
 */
interface Region {
  minX: number
  maxX: number
  minY: number
  maxY: number
}

/** Of the page around what is planted, in pixels. */
const margin = 40
const attempts = 19

/** Those fill an edge of the page, whatever else is there. */
const pinned = new Set<string>(['Keyboard', 'NavigationBar', 'NotificationBar', 'FullScreen'])

/** Draws a place for the picture that is free. Nothing if there is none. */
export function placeGhost(ghost: Ghost, size: Size, page: Size, others: readonly Placed[], apart = 0) {
  const regions = regionsOf(ghost, size, page)
  for (let drawn = 0; drawn < attempts && regions.length > 0; drawn += 1) {
    const { name, region } = regions[Math.floor(Math.random() * regions.length)] as (typeof regions)[number]
    const x = Math.floor(randomBetween(region.minX, region.maxX))
    const y = Math.floor(randomBetween(region.minY, region.maxY))
    // Taken at once, so a bar may lie over a picture that came before it.
    if (pinned.has(name)) return { x: 0, y: name === 'FullScreen' ? 0 : y, ...size }
    const place = { x, y, ...size }
    if (isFree(place, page, others, apart)) return place
  }
  logError(`Couldn't add ${ghost.id} in current step, please change position`)
  return undefined
}

export const randomBetween = (min: number, max: number) => min + Math.random() * (max - min)

function regionsOf(ghost: Ghost, size: Size, page: Size): { name: string; region: Region }[] {
  if (!ghost.availablePositions?.length) logError('positions is empty or not configured')
  return (ghost.availablePositions ?? []).flatMap(name => {
    const region = regionOf(name, ghost, size, page)
    // Only Custom without its bounds gives no region; the other names fall back to the whole page
    // if need be.
    if (!region) logError('customPosition not configured')
    return region ? [{ name, region }] : []
  })
}

/** Thirds of the page, by name: how many of them lie before it, across and down. */
const thirds: Record<string, [across: number, down: number]> = {
  TopLeft: [0, 0],
  Top: [1, 0],
  TopRight: [2, 0],
  Left: [0, 1],
  Center: [1, 1],
  Right: [2, 1],
  BottomLeft: [0, 2],
  Bottom: [1, 2],
  BottomRight: [2, 2],
}
const shares = [0, 0.33, 0.66, 1]

function regionOf(name: AvailableImagePosition, ghost: Ghost, { width, height }: Size, page: Size): Region | undefined {
  const { customPosition: custom } = ghost
  if (name === AvailableImagePosition.Custom) {
    return custom && { minX: 0, maxX: 0, minY: 0, maxY: 0, ...custom }
  }
  // The largest x and y at which the picture still fits: 300 for a width of 100 on a page of 400.
  const [right, bottom] = [page.width - width, page.height - height]
  const whole = { minX: 0, maxX: right, minY: 0, maxY: bottom }
  const wanted = {
    minX: custom?.minX || 0,
    maxX: custom?.maxX || right,
    minY: custom?.minY || 0,
    maxY: custom?.maxY || bottom,
  }
  const edges: Record<string, Region> = {
    Any: whole,
    PinnedToLeft: { ...wanted, minX: 0, maxX: 0 },
    PinnedToRight: { ...wanted, minX: right, maxX: right },
    PinnedToTop: { ...wanted, minY: 0, maxY: 0 },
    PinnedToBottom: { ...wanted, minY: bottom, maxY: bottom },
    Keyboard: { ...whole, minY: bottom, maxY: bottom },
    NavigationBar: { ...whole, minY: bottom, maxY: bottom },
    NotificationBar: { ...whole, minY: 0, maxY: 0 },
    FullScreen: { ...whole, minY: 0, maxY: 0 },
  }
  const third = thirds[name]
  const region = third ? thirdOf(third, { width, height }, page) : edges[name]
  if (!region) logError('Not implemented Yet!! returning default')
  if (pinned.has(name) || ghost.ignoreDefaultMargin) return region ?? whole
  const { minX, maxX, minY, maxY } = region ?? whole
  // Both ends move inwards, so 0 to 300 becomes 40 to 260.
  return {
    minX: Math.floor(minX + margin),
    maxX: Math.floor(maxX - margin),
    minY: Math.floor(minY + margin),
    maxY: Math.floor(maxY - margin),
  }
}

function thirdOf([across, down]: [number, number], { width, height }: Size, page: Size): Region {
  // The far edge of the picture is what lies in the third. A width of 100 on a page of 400 gives
  // Top an x from 132 - 100 = 32 to 264 - 100 = 164. The first third starts at 0, as subtracting
  // the size would put the corner off the page.
  const from = (place: number, whole: number, own: number) => (place === 0 ? 0 : (shares[place] ?? 0) * whole - own)
  const to = (place: number, whole: number, own: number) => (shares[place + 1] ?? 1) * whole - own
  return {
    minX: from(across, page.width, width),
    maxX: to(across, page.width, width),
    minY: from(down, page.height, height),
    maxY: to(down, page.height, height),
  }
}

const isBetween = (low: number, high: number, value: number) => low < value && value < high

/** On the page, and with no corner on another picture or close to it. */
function isFree({ x, y, width, height }: Placed, page: Size, others: readonly Placed[], apart: number): boolean {
  // The first picture has nothing to keep clear of, and its region alone decides.
  if (others.length === 0) return true
  if (x > page.width || x + width > page.width || y > page.height || y + height > page.height) return false
  if (x + width < 0 || y + height < 0) return false
  return others.every(other => {
    const isOver = (from: number, length: number, ...edges: number[]) =>
      edges.some(edge => isBetween(from - apart, from + length + apart, edge))
    // An overlap needs an edge inside on both axes. Another picture from 100 to 150 with 40 apart
    // blocks 60 to 190, so edges at 200 and 230 are clear across, and the height no longer
    // matters.
    return !isOver(other.x, other.width, x, x + width) || !isOver(other.y, other.height, y, y + height)
  })
}
