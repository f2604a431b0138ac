/** How a window is cut into cells that fill it exactly. */
export interface PaintGrid {
  rows: number
  columns: number
  /** Of a cell, in pixels of the page. */
  width: number
  height: number
}

/** An area of the screen that can't feel anything, in pixels of the screen. */
export interface CutoutRect {
  left: number
  top: number
  right: number
  bottom: number
}

/** The cells are as close to that size as they can be. */
export function layGrid(window: { innerWidth: number; innerHeight: number }, cellSize: number): PaintGrid {
  const rows = Math.max(Math.floor(window.innerHeight / cellSize), 1)
  const columns = Math.max(Math.floor(window.innerWidth / cellSize), 1)
  return { rows, columns, width: window.innerWidth / columns, height: window.innerHeight / rows }
}

/** The number of the cell at that point, row by row; nothing beside the grid. */
export function cellAt({ rows, columns, width, height }: PaintGrid, x: number, y: number): number | undefined {
  const [row, column] = [Math.floor(y / height), Math.floor(x / width)]
  const isInside = row >= 0 && row < rows && column >= 0 && column < columns
  return isInside ? row * columns + column : undefined
}

/** The cells that lie in holes of the screen. A row whose upper part can be touched still counts. */
export function cellsCutOut(grid: PaintGrid, rects: readonly CutoutRect[], pixelRatio: number): number[] {
  const [width, height] = [grid.width * pixelRatio, grid.height * pixelRatio]
  return rects.flatMap(({ left, top, right, bottom }) => {
    const columns = range(Math.floor(left / width), Math.ceil(right / width) - 1, grid.columns)
    const rows = range(Math.ceil(top / height), Math.ceil(bottom / height) - 1, grid.rows)
    return rows.flatMap(row => columns.map(column => row * grid.columns + column))
  })
}

/** Where the screen has surely felt more: at the edge with fewer unpainted cells, as far as a message reaches from there. */
export function paintedEdge({ rows, columns }: PaintGrid, isPainted: (cell: number) => boolean): 'top' | 'bottom' {
  const size = Math.ceil(rows / 4) * columns
  const unpainted = (first: number) =>
    range(first, first + size - 1, rows * columns).filter(cell => !isPainted(cell)).length
  return unpainted(0) < unpainted(rows * columns - size) ? 'top' : 'bottom'
}

/** The whole numbers from one to the other, as far as there are cells. */
function range(first: number, last: number, count: number): number[] {
  return [...Array(count).keys()].filter(place => place >= first && place <= last)
}
