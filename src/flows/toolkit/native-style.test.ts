import { expect, test } from 'vitest'
import { remToPx, rgbaToHexColor, themeToNativeStyle } from './native-style.ts'

test.each([
  ['rgba(0, 0, 0, 0.87)', '#dd000000'],
  ['RGBA(255,255,255,0.5)', '#7fffffff'],
  ['rgb(25, 118, 210)', '#ff1976d2'],
  ['#1976d2', '#1976d2'],
])('the colour %s is %s', (colour, native) => expect(rgbaToHexColor(colour)).toBe(native))

test.each([
  ['2.125rem', 34],
  ['12rem', 192],
  [18, 18],
  ['20px', 14],
])('the size %s is %d pixels', (size, pixels) => expect(remToPx(14, size)).toBe(pixels))

test('what the theme leaves out is as the kit has it', () => {
  const style = themeToNativeStyle({
    palette: { primary: { main: '#0059b9' } },
    typography: { h4: { fontSize: '3rem' } },
  })
  expect(style.color).toMatchObject({ primary: '#0059b9', background: '#fff', primaryText: '#dd000000' })
  expect(style.fonts).toEqual({ default: 14, h4: 48, h5: 24, h6: 20 })
})
