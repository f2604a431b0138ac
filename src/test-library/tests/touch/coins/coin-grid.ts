interface Size {
  width: number
  height: number
}

interface CoinSettings {
  itemToCollect: { size: Size }
  /** Around each coin. */
  itemsPadding: number
  /** Left and right of all coins, above and below them. */
  itemXPadding: number
  itemYPadding: number
}

export type CoinGrid = ReturnType<typeof layCoins>

/** As many coins as fit on the screen, spread over all of it. Their cells are numbered row by row. */
export function layCoins(screen: Size, settings: CoinSettings) {
  const { itemToCollect, itemsPadding: padding, itemXPadding: left, itemYPadding: top } = settings
  const { width, height } = itemToCollect.size
  const area = { width: screen.width - 2 * left, height: screen.height - 2 * top }
  const columns = Math.max(Math.floor(area.width / (width + padding)), 0)
  const rows = Math.max(Math.floor(area.height / (height + padding)), 0)
  const cell = { width: area.width / columns, height: area.height / rows }
  const coinWidth = Math.min(cell.width - 2 * padding, width)
  return {
    rows,
    columns,
    coin: { width: coinWidth, height: (coinWidth / width) * height },
    middleOf: (place: number) => ({
      x: left + ((place % columns) + 0.5) * cell.width,
      y: top + (Math.floor(place / columns) + 0.5) * cell.height,
    }),
    cellAt({ x, y }: { x: number; y: number }): number | undefined {
      const [column, row] = [Math.floor((x - left) / cell.width), Math.floor((y - top) / cell.height)]
      return column >= 0 && column < columns && row >= 0 && row < rows ? row * columns + column : undefined
    },
  }
}
