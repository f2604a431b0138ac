interface Size {
  width: number
  height: number
}

interface HoleArea {
  amountOfHoles: number
  /** The left and upper edge that no hole may cross. */
  holeOffsetX: number
  holeOffsetY: number
}

export interface Position {
  x: number
  y: number
}

/** Where a hole can be without touching another. In a single column or row they stand in a diagonal. */
export function holePlaces(screen: Size, hole: Size, area: HoleArea): Position[] {
  const { amountOfHoles, holeOffsetX: left, holeOffsetY: top } = area
  const columns = Math.max(Math.floor((screen.width - left) / hole.width), 0)
  const rows = Math.max(Math.floor((screen.height - top) / hole.height), 0)
  /** So far from the edge, out of all the room that is left. */
  const step = (place: number, room: number) => (place < amountOfHoles ? (place * room) / (amountOfHoles - 1) || 0 : 0)
  return Array.from({ length: rows * columns }, (_, cell) => {
    const [row, column] = [Math.floor(cell / columns), cell % columns]
    if (columns === 1) return { x: left + step(row, screen.width - hole.width - left), y: top + row * hole.height }
    if (rows === 1) return { x: left + column * hole.width, y: top + step(column, screen.height - hole.height - top) }
    return { x: left + column * hole.width, y: top + row * hole.height }
  })
}

/** So many of them, or as many as there are, by chance. */
export function pickSome<Item>(items: readonly Item[], count: number): Item[] {
  const left = [...items]
  const picked: Item[] = []
  while (picked.length < count && left.length > 0) {
    picked.push(...left.splice(Math.floor(Math.random() * left.length), 1))
  }
  return picked
}
