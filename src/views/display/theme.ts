import { createTheme, type Theme, type ThemeOptions } from '@mui/material/styles'
import type { ThemeConfiguration } from '#contracts'
import { deepMerge } from '#shared'
import { kitSettings } from '../widgets/kit-settings.ts'

declare module '@mui/material/styles' {
  interface Palette {
    /** The colours of running states. */
    progress: Palette['primary']
    severity: Record<'error' | 'warning' | 'success', { main: string }>
  }
}

const touchTarget = { styleOverrides: { root: { minWidth: 44, minHeight: 44 } } }
/** The same around a switch, which is smaller than a thumb. */
const switchTarget = { root: { width: 64, height: 44, padding: 15 }, switchBase: { padding: 12 } }
/** How large a text is does not make it a heading. */
const text = { defaultProps: { variantMapping: { subtitle1: 'p', subtitle2: 'p' } } }
/** In dark themes the kit lays a grey over whatever is raised, such as dialogs. */
const paper = { styleOverrides: { root: { backgroundImage: 'none' } } }

/** The name of a filled field stands on its frame. In pixels, as the kit has it, large text would sink onto what was entered. */
const fieldName = {
  styleOverrides: { outlined: { '&.MuiInputLabel-shrink': { transform: 'translate(14px, -0.5625em) scale(0.75)' } } },
}

/** However large the text, the kit keeps the same room for the arrow of a list to choose from. */
const arrow = { styleOverrides: { icon: { fontSize: 24 } } }

/** Those of the packaged theme. The kit's own titles are as large as those of a newspaper. */
const textSizes = {
  h1: { fontSize: 'calc(0.75rem + 18px)' },
  h2: { fontSize: 'calc(0.75rem + 12px)' },
  h3: { fontSize: 'calc(0.875rem + 6px)' },
  h4: { fontSize: 'calc(1rem + 2px)' },
  h5: { fontSize: '1rem' },
  subtitle1: { fontSize: '1.125rem' },
  subtitle2: { fontSize: '0.8125rem' },
  button: { fontSize: '1rem' },
}

/** The kit's theme from the theme document: default input and style rules reach views and widgets by style name. */
export function buildTheme(configuration: ThemeConfiguration, direction: Theme['direction'] = 'ltr'): Theme {
  const { palette = {}, typography, overrides = {}, props = {} } = configuration
  const { own, all } = readPalette(palette)
  const { html, MuiCssBaseline, ...styleRules } = overrides
  const { primary, error, warning, success } = all
  const isDark = all.mode === 'dark'

  const components = Object.fromEntries(
    [...new Set([...Object.keys(styleRules), ...Object.keys(props)])].map(name => [
      name,
      { defaultProps: defaultInput(name, props[name]), styleOverrides: styleRules[name] ?? {} },
    ]),
  )
  const page = {
    html,
    a: { color: primary.main },
    'html :focus-visible:not([tabindex="-1"])': { outline: `3px solid ${primary.main}`, outlineOffset: 2 },
    // Their frame shows it, and the label stands in that.
    'html .MuiOutlinedInput-input:focus-visible:not([tabindex="-1"])': { outline: 0 },
    // Their line does.
    'html .MuiInput-input:focus-visible:not([tabindex="-1"])': { outline: 0 },
    /** Code alone takes the focus there: to read on, not to press. */
    '[tabindex="-1"]:focus-visible': { outline: 0 },
    ...MuiCssBaseline,
  }
  const base = {
    direction,
    palette: { progress: primary, severity: { error, warning, success }, ...own },
    typography: deepMerge(structuredClone(textSizes), typography),
    shape: { borderRadius: 16 },
    motion: { reducedMotion: 'system' },
    components: {
      MuiIconButton: touchTarget,
      MuiInputLabel: fieldName,
      MuiOutlinedInput: fieldFrame(isDark ? 'rgba(255, 255, 255, 0.4)' : 'rgba(0, 0, 0, 0.45)'),
      MuiPaper: paper,
      MuiSelect: arrow,
      MuiSwitch: { styleOverrides: { ...switchTarget, track: { opacity: isDark ? 0.4 : 0.55 } } },
      MuiTypography: text,
      MuiCssBaseline: { styleOverrides: page },
    },
  }
  return createTheme(base as ThemeOptions, { components })
}

/** Frames of fields stand out from the page by 3:1, as do switches that are off. The kit's own are paler. */
function fieldFrame(borderColor: string) {
  const atRest = '&:hover:where(:not(.Mui-focused, .Mui-error, .Mui-disabled)) .MuiOutlinedInput-notchedOutline'
  return {
    styleOverrides: {
      notchedOutline: { borderColor },
      // A touch leaves its field hovered, where the kit has its own again.
      root: { '@media (hover: none)': { [atRest]: { borderColor } } },
    },
  }
}

/**
 * The colours that the theme has, and with them all that the kit makes of them. Where a partial theme has shades of a colour that
 * nothing else names, the kit can't: then it wears its own.
 */
function readPalette({ type = 'light', ...colours }: NonNullable<ThemeConfiguration['palette']>) {
  const own = { mode: type, ...colours }
  try {
    return { own, all: createTheme({ palette: own } as ThemeOptions).palette }
  } catch (error) {
    console.error(`The theme's colours can't be used: ${error}`)
    return { own: { mode: type }, all: createTheme({ palette: { mode: type } }).palette }
  }
}

/** A view takes any data under its style name, but none that would make an element or markup of it. */
function defaultInput(styleName: string, input: Record<string, unknown> = {}): Record<string, unknown> {
  if (styleName.startsWith('Mui')) return kitSettings(input)
  return JSON.parse(JSON.stringify(input), (name, value) => (elementProps.has(name) ? undefined : value))
}

const elementProps = new Set(['component', 'as', 'href', 'srcDoc', 'srcdoc', 'dangerouslySetInnerHTML'])
