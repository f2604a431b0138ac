import type { HTMLAttributes } from 'react'
import { makeStyles } from 'tss-react/mui'
import { namedIcons } from './named-icons.ts'

export interface MaterialIconProps extends Omit<HTMLAttributes<HTMLElement>, 'color'> {
  icon: string
  color?: 'inherit' | 'primary' | 'secondary' | 'action' | 'default' | 'disabled' | 'error'
  fontSize?: 'large' | 'small' | 'inherit' | 'default'
  /** Further class names by rule name. */
  classes?: Partial<Record<'materialIcons', string>>
}

/** Draws a glyph of the icon font by its name, in any casing: "access_time", "accessTime" or "AccessTime". */
export function MaterialIcon({
  icon,
  color = 'inherit',
  fontSize = 'default',
  className,
  classes: given,
  ...rest
}: MaterialIconProps) {
  const { classes, cx } = useStyles(undefined, { props: { classes: given } })
  const name = changeCase(icon, '_')
  const style = cx(
    classes.materialIcons,
    isNamed.has(name) && classes.named,
    isArrow.test(name) && classes.arrow,
    classes[`color_${color}`],
    classes[`fontSize_${fontSize}`],
    className,
  )
  return (
    <span aria-hidden translate="no" {...rest} className={style}>
      {name}
    </span>
  )
}

/** They come in a small font, and need not wait for the whole one. */
const isNamed = new Set(namedIcons.split(' '))

/** Glyphs that point the way in which people read. */
const isArrow = /^(arrow_(back|forward)|chevron_|navigate_(before|next)|keyboard_arrow_(left|right))/

/** Joins the words of a text, whatever its casing, in lower case with the separator between them. */
function changeCase(text = '', separator = ''): string {
  const words = text.replace(/(.)(?=[A-Z])/g, '$1_')
  const joined = words.replace(/(?:^|[_ -])(\w)/g, (_, first: string) => separator + first.toLowerCase())
  return joined.startsWith(separator) ? joined.slice(separator.length) : joined
}

const useStyles = makeStyles({ name: 'MaterialIcon' })(({ palette }) => ({
  materialIcons: {
    display: 'inline-block',
    // Until the font is there, the name would take more room.
    width: '1em',
    overflow: 'hidden',
    fontFamily: "'Material Icons'",
    fontWeight: 'normal',
    fontStyle: 'normal',
    fontFeatureSettings: "'liga'",
    lineHeight: 1,
    letterSpacing: 'normal',
    textTransform: 'none',
    whiteSpace: 'nowrap',
    direction: 'ltr',
    userSelect: 'none',
    flexShrink: 0,
    WebkitFontSmoothing: 'antialiased',
    // Its place does not grow with enlarged text, so it would be cut.
    textSizeAdjust: 'none',
    WebkitTextSizeAdjust: 'none',
  },
  named: { fontFamily: "'Named Icons'" },
  arrow: { '[dir=rtl] &': { transform: 'scaleX(-1)' } },
  color_inherit: { color: 'inherit' },
  color_primary: { color: palette.primary.main },
  color_secondary: { color: palette.secondary.main },
  color_action: { color: palette.action.active },
  color_default: { color: palette.text.primary },
  color_disabled: { color: palette.text.disabled },
  color_error: { color: palette.error.main },
  fontSize_large: { fontSize: 35 },
  fontSize_small: { fontSize: 20 },
  fontSize_inherit: { fontSize: 'inherit' },
  fontSize_default: { fontSize: 24 },
}))
