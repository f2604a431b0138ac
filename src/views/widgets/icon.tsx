import type { HTMLAttributes, ImgHTMLAttributes } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import { Markup } from './markup.tsx'

interface IconProps {
  icon?: IconDescriptor | undefined
  classesIcon?: string
  materialProps?: Omit<MaterialIconProps, 'icon'>
  uriProps?: ImgHTMLAttributes<HTMLImageElement>
  svgBoxProps?: Omit<HTMLAttributes<HTMLElement>, 'color'>
}

const inlineSvg = 'data:image/svg+xml;base64,'

/** Draws a configured icon: a glyph of the icon font, an image, or an inlined SVG. */
export function Icon({ icon, classesIcon = '', materialProps, uriProps, svgBoxProps }: IconProps) {
  if (!icon) return null
  if (icon.iconType !== 'uri') return <MaterialIcon icon={icon.icon} className={classesIcon} {...materialProps} />
  if (icon.icon.includes(inlineSvg)) {
    return <Markup html={atob(icon.icon.replace(inlineSvg, ''))} className={classesIcon} {...svgBoxProps} />
  }
  const { alt = '', ariaHidden } = icon.accessibilityOptions ?? {}
  return <img src={icon.icon} className={classesIcon} {...uriProps} alt={alt} aria-hidden={ariaHidden} />
}

interface MaterialIconProps extends Omit<HTMLAttributes<HTMLElement>, 'color'> {
  icon: string
  color?: 'inherit' | 'primary' | 'secondary' | 'action' | 'default' | 'disabled' | 'error'
  fontSize?: 'large' | 'small' | 'inherit' | 'default'
}

/** Draws a glyph of the icon font by its name, in any casing: "access_time", "accessTime" or "AccessTime". */
export function MaterialIcon({ icon, color = 'inherit', fontSize = 'default', className, ...rest }: MaterialIconProps) {
  const { classes, cx } = useStyles()
  return (
    <span aria-hidden {...rest} className={cx(classes.root, classes[`color_${color}`], classes[`fontSize_${fontSize}`], className)}>
      {changeCase(icon, '_')}
    </span>
  )
}

function changeCase(text: string, separator: string): string {
  const words = text.replace(/(.)(?=[A-Z])/g, '$1_')
  const joined = words.replace(/(?:^|[_ -])(\w)/g, (_, first: string) => separator + first.toLowerCase())
  return joined.startsWith(separator) ? joined.slice(separator.length) : joined
}

const useStyles = makeStyles({ name: 'MaterialIcon' })(({ palette }) => ({
  root: {
    fontFamily: 'MaterialIconFont',
    fontFeatureSettings: "'liga'",
    lineHeight: 1,
    whiteSpace: 'nowrap',
    textTransform: 'none',
    userSelect: 'none',
    flexShrink: 0,
  },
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
