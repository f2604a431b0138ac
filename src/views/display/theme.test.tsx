import { cleanup, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import type { ThemeConfiguration } from '#contracts'
import packaged from '../../../configuration/theme.json' with { type: 'json' }
import { display } from '../display.testing.tsx'
import { buildTheme } from './theme.ts'

afterEach(cleanup)

const frame = { component: 'iframe', as: 'iframe', srcDoc: '<script>steal()</script>', href: 'https://steal.example' }
const markup = { dangerouslySetInnerHTML: { __html: '<img src=x onerror=steal()>' } }

test('a theme decides how controls look and what views show, and puts nothing else in their place', async () => {
  const Prompt = { ...frame, ...markup, options: [{ id: 'yes', caption: 'Yes', ...frame }] }
  const MuiButton = { ...frame, ...markup, variant: 'outlined', fullWidth: true }
  const props = {
    Prompt,
    MuiButton,
    MuiTypography: frame,
    MuiPaper: frame,
    MuiButtonBase: { ...frame, disabled: true },
  }
  const { baseElement } = await display({ props }, { name: 'Prompt', input: { title: 'Title' } })
  const button = await screen.findByRole('button', { name: 'Yes' })
  expect(button.className).toContain('MuiButton-fullWidth')
  expect(baseElement.innerHTML).not.toContain('steal')
  expect(baseElement.querySelector('iframe')).toBeNull()
})

test('a dark theme is dark, also without colours of its own', async () => {
  await display({ palette: { type: 'dark' } }, { name: 'Preloader' })
  const { backgroundColor, color } = getComputedStyle(document.body)
  expect([backgroundColor, color]).toEqual(['rgb(18, 18, 18)', 'rgb(255, 255, 255)'])
})

test('colours that the kit can make nothing of leave the app in sight', async () => {
  const reported = vi.spyOn(console, 'error').mockImplementation(() => {})
  const theme = { palette: { error: { light: '#ff0000' } } } as never
  await display(theme, { name: 'Prompt', input: { title: 'Title', options: [] } })
  await screen.findByText('Title')
  expect(reported).toHaveBeenCalledWith(expect.stringContaining("colours can't be used"))
})

test('fields keep a frame in sight whatever else a theme says of them, unless that is about the frame', async () => {
  const frameOf = async (theme: ThemeConfiguration) => {
    const question = { title: 'Title', options: [], textInput: { strings: { label: 'Name' } } }
    await display(theme, { name: 'TextInputPrompt', input: question })
    const field = await screen.findByLabelText('Name')
    const { borderColor } = getComputedStyle(field.parentElement?.querySelector('fieldset') as Element)
    cleanup()
    return borderColor
  }
  const usual = await frameOf({})
  expect(await frameOf({ overrides: { MuiOutlinedInput: { root: { borderRadius: 4 } } } })).toBe(usual)
  expect(await frameOf({ props: { MuiOutlinedInput: { margin: 'dense' } } })).toBe(usual)
  const own = { notchedOutline: { borderColor: 'rgb(1, 2, 3)' } }
  expect(await frameOf({ overrides: { MuiOutlinedInput: own } })).toBe('rgb(1, 2, 3)')
})

test('a theme without sizes of its own has those of the packaged one, and any other wins', () => {
  const sizesOf = (theme: ThemeConfiguration) => {
    const { h1, h2, h3, h4, h5, body1, body2, subtitle1, subtitle2, button } = buildTheme(theme).typography
    return [h1, h2, h3, h4, h5, body1, body2, subtitle1, subtitle2, button].map(({ fontSize }) => fontSize)
  }
  const sizes = sizesOf(packaged as ThemeConfiguration)
  expect(sizesOf({ typography: { fontFamily: 'serif', h1: { fontWeight: 500 } } })).toEqual(sizes)
  expect(sizesOf({ typography: { h1: { fontSize: 40 } } })).toEqual([40, ...sizes.slice(1)])
})
