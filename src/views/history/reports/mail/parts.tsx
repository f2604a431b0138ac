import { useTheme } from '@mui/material'
import type { CSSProperties, ReactNode } from 'react'
import type { IconDescriptor } from '#contracts'
import { Markup } from '../../../widgets/text/markup.tsx'

// Mail programs know no style sheets: whatever is drawn here has its styles on its elements, and tables for a layout.

export const table: CSSProperties = { width: '100%', borderCollapse: 'collapse', borderSpacing: 0 }
export const cell: CSSProperties = { padding: 0, verticalAlign: 'top', overflowWrap: 'anywhere' }
export const usual: CSSProperties = { fontFamily: 'Arial, sans-serif', fontSize: 15, lineHeight: 1.5 }

interface MailTextProps {
  html: string | undefined
  style?: CSSProperties
  component?: 'div' | 'span' | 'h1' | 'h2' | 'h3' | 'p'
}

/** The side where lines end. Mail programs may not know it by that name. */
export const lineEnd = () => (document.documentElement.dir === 'rtl' ? 'left' : 'right')

/** A caption. It may hold markup. */
export function MailText({ html, style, component = 'div' }: MailTextProps) {
  return <Markup component={component} html={html} style={{ ...usual, margin: 0, ...style }} />
}

export function MailTitle({ html }: { html: string | undefined }) {
  const { palette } = useTheme()
  const style = { padding: '8px 0', fontSize: 22, fontWeight: 300, color: palette.primary.main }
  return <MailText component="h2" html={html} style={style} />
}

interface MailFactProps {
  caption: string | undefined
  value: unknown
  colour?: string
}

/** One thing that is known of a phone, with its name. */
export function MailFact({ caption = '', value, colour }: MailFactProps) {
  const { primary, text } = useTheme().palette
  return (
    <div style={{ lineHeight: 1.6, color: colour ?? text.secondary }}>
      <MailText component="span" html={`${caption}:`} style={{ color: primary.main }} />{' '}
      <bdi>{String(value ?? '')}</bdi>
    </div>
  )
}

export function MailRule() {
  const { palette } = useTheme()
  return <hr style={{ margin: '16px 0', border: 0, borderTop: `1px solid ${palette.divider}` }} />
}

/** What the theme has for the tables of mails. */
export function useTableRules(): CSSProperties | undefined {
  const { components } = useTheme()
  const named = components as Record<string, { styleOverrides?: Record<string, unknown> }> | undefined
  const shared = named?.ReportTemplateHtml?.styleOverrides?.['@global'] as { table?: CSSProperties } | undefined
  return shared?.table
}

/** One line of cells. */
export function MailLine({ children, style }: { children: ReactNode; style?: CSSProperties }) {
  return (
    <table style={{ ...table, ...style }}>
      <tbody>
        <tr>{children}</tr>
      </tbody>
    </table>
  )
}

interface MailPartsProps {
  /** What isn't there takes no place. */
  parts: ReactNode[]
  style: CSSProperties
  /** Around a part, by its place. */
  padding?: (place: number, last: number) => CSSProperties['padding']
}

/** The main table of a mail: its parts below each other, in the language of their captions. */
export function MailParts({ parts, style, padding }: MailPartsProps) {
  const { lang, dir } = document.documentElement
  const shown = parts.filter(Boolean)
  return (
    <table lang={lang} dir={dir} style={{ ...table, margin: '0 auto', ...style }}>
      <tbody>
        {shown.map((part, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the parts never change places
          <tr key={place} style={{ pageBreakInside: 'avoid', pageBreakAfter: 'avoid' }}>
            <td style={{ ...cell, padding: padding?.(place, shown.length - 1) ?? 0 }}>{part}</td>
          </tr>
        ))}
      </tbody>
    </table>
  )
}

interface MailPictureProps {
  icon: IconDescriptor | undefined
  /** In pixels. */
  size?: number
  name?: string | undefined
  isRound?: boolean
}

/** Glyphs need a font, which mails don't have: only pictures are drawn. */
export function MailPicture({ icon, size = 60, name = '', isRound }: MailPictureProps) {
  if (icon?.iconType !== 'uri') return null
  const style = { verticalAlign: 'middle', ...(isRound && { borderRadius: '50%' }) }
  return <img src={icon.icon} width={size} alt={name} title={name || undefined} style={style} />
}
