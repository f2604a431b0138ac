import { createTheme, type ThemeOptions } from '@mui/material/styles'
import type { ThemeConfiguration } from '#contracts'

// Stands outside the toolkit's front door: it brings the kit's theme builder, which only flows with native overlays need.

/** The app's look for what the phone draws itself. Colours are "#" and hexadecimal digits, alpha first; sizes are pixels. */
export interface NativeStyle {
  color: Record<'primary' | 'secondary' | 'background' | 'primaryText' | 'secondaryText', string>
  fonts: Record<'default' | 'h4' | 'h5' | 'h6', number>
}

/** Takes from the theme what native overlays understand. What the theme leaves out is as the kit has it. */
export function themeToNativeStyle({ palette = {}, typography }: ThemeConfiguration): NativeStyle {
  const { type: mode = 'light', ...colours } = palette
  const theme = createTheme({ palette: { mode, ...colours }, typography } as ThemeOptions)
  const { primary, secondary, background, text } = theme.palette
  const { fontSize, h4, h5, h6 } = theme.typography
  return {
    color: {
      primary: primary.main,
      secondary: secondary.main,
      background: background.default,
      primaryText: rgbaToHexColor(text.primary),
      secondaryText: rgbaToHexColor(text.secondary),
    },
    fonts: {
      default: fontSize,
      h4: remToPx(fontSize, h4.fontSize),
      h5: remToPx(fontSize, h5.fontSize),
      h6: remToPx(fontSize, h6.fontSize),
    },
  }
}

/** `rgba(0, 0, 0, 0.5)` as `#7f000000`. A colour in another notation stays as it is. */
export function rgbaToHexColor(colour: string): string {
  const parts = /^rgba?\((\d+),(\d+),(\d+)(?:,?([^,)]+))?/i.exec(colour.replace(/\s/g, ''))
  if (!parts) return colour
  const [, red, green, blue, alpha = '1'] = parts
  const digits = [Number(alpha) * 255, red, green, blue].map(part =>
    Math.trunc(Number(part)).toString(16).padStart(2, '0'),
  )
  return `#${digits.join('')}`
}

/** A size in pixels; the default for one that is given neither as a number nor in rem. */
export function remToPx(defaultSize: number, size: unknown): number {
  if (typeof size === 'number') return size
  const [, rem] = /^(\d+(?:\.\d+)?)rem$/.exec(String(size)) ?? []
  return rem ? 16 * Number(rem) : defaultSize
}
