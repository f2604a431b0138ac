/** How wide a page's content may grow, in pixels: a column to read, or tiles and tables side by side. */
export const pageWidths = { text: 660, wide: 1040 } as const

/** A phone on its side, where what stays in sight has to leave room for the rest. */
export const lowScreen = '@media (max-height: 480px)'

export type PageWidth = keyof typeof pageWidths

/** The space at both sides of content that stands in the middle of a wider place. */
export function pageMargin(width: PageWidth, least = 20): string {
  return `max(${least}px, 50% - ${pageWidths[width] / 2}px)`
}
