import type { HTMLAttributes, ImgHTMLAttributes } from 'react'
import type { IconDescriptor } from '#contracts'
import { debugLog } from '#shared'
import { Markup } from '../text/markup.tsx'
import { MaterialIcon, type MaterialIconProps } from './material-icon.tsx'

interface IconProps {
  icon?: IconDescriptor | undefined
  classesIcon?: string
  materialProps?: Omit<MaterialIconProps, 'icon'>
  uriProps?: ImgHTMLAttributes<HTMLImageElement>
  svgBoxProps?: Omit<HTMLAttributes<HTMLElement>, 'color'>
}

const log = debugLog('qor:views:icon')

const inlineSvg = 'data:image/svg+xml;base64,'

/** Draws a configured icon: a glyph of the icon font, an image, or an inlined SVG. One that can't be read is left out. */
export function Icon({ icon, classesIcon = '', materialProps, uriProps, svgBoxProps }: IconProps) {
  if (typeof icon?.icon !== 'string') return null
  if (icon.iconType !== 'uri') return <MaterialIcon icon={icon.icon} className={classesIcon} {...materialProps} />
  if (icon.icon.includes(inlineSvg)) {
    const drawing = decodeText(icon.icon.replace(inlineSvg, ''))
    // Inlined, its style sheet would reach the whole page, so the drawing keeps it to itself as an image.
    if (!drawing?.includes('<style')) return <Markup html={drawing} className={classesIcon} {...svgBoxProps} />
  }
  const { alt = '', ariaHidden } = icon.accessibilityOptions ?? {}
  return <img src={icon.icon} className={classesIcon} {...uriProps} alt={alt} aria-hidden={ariaHidden} />
}

function decodeText(base64: string): string | undefined {
  try {
    return new TextDecoder().decode(Uint8Array.from(atob(base64), character => character.charCodeAt(0)))
  } catch (error) {
    log('An icon could not be read: %o', error)
    return undefined
  }
}
