/*
 * Holds the plain pieces that sections of the paper report are put together from: a titled block,
 * icons in two sizes and a table of captioned values. They decide nothing about the report, as
 * colours, icons and values come from the caller. The size of an icon is set on the span around it
 * and inherited, with a rule of its own for icons that are images.
 */
import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import { Icon } from '../../../widgets/icons/icon.tsx'
import { Markup } from '../../../widgets/text/markup.tsx'
import { Title } from '../../parts/title.tsx'

/** A part of a report that stays on one page, with a line below it. */
export function ReportBlock({ title, children }: { title?: string | undefined; children: ReactNode }) {
  return (
    <>
      <section className="avoidBreak">
        {title && <Title title={title} />}
        {children}
      </section>
      <hr />
    </>
  )
}

interface SeverityBadgeProps {
  icon?: IconDescriptor | undefined
  /** Of its ring. */
  color: string
  /**
   * Without it the icon takes the text colour of its surroundings, not that of the ring.
   */
  iconColor?: string
}

/** An icon in a ring whose colour tells how grave something is. */
export function SeverityBadge({ icon, color, iconColor }: SeverityBadgeProps) {
  const { classes } = useStyles()
  return (
    <span className={classes.severityIcon} style={{ borderColor: color, color: iconColor }}>
      <Icon icon={icon} materialProps={{ fontSize: 'inherit' }} />
    </span>
  )
}

/** The small icon before a line. */
export function IconSpan({ icon, color }: { icon?: IconDescriptor | undefined; color: string }) {
  const { classes, cx } = useIconSpanStyles()
  return (
    <span className={cx(useStyles().classes.small, classes.icon)} style={{ color }}>
      <Icon icon={icon} materialProps={{ fontSize: 'inherit', className: classes.matIcon }} />
    </span>
  )
}

/**
 * A falsy value, so also an empty string or 0, drops the whole row. Caption and value together
 * make the key of the row, so a table should not hold the same pair twice.
 */
export interface Fact {
  caption?: string | undefined
  value: unknown
}

/** Captions with their values. What has no value is left out. */
export function FactTable({ facts }: { facts: Fact[] }) {
  const { classes } = useStyles()
  return (
    <table className={`avoidBreak ${classes.facts}`}>
      <tbody>
        {facts
          .filter(({ value }) => value)
          .map(({ caption, value }) => (
            <tr key={`${caption}: ${value}`}>
              <Markup component="td" className={classes.caption} html={caption || ' '} />
              <td className={classes.value}>
                <bdi>{String(value)}</bdi>
              </td>
            </tr>
          ))}
      </tbody>
    </table>
  )
}

/**
 * Both classes are empty and only name the elements. The size comes from the class small below.
 */
const useIconSpanStyles = makeStyles({ name: 'IconSpan' })({ icon: {}, matIcon: {} })

/**
 * Sizes are given twice, as in 34 for the font and 34 for img, because an image does not follow
 * the font size. The flex of none keeps the ring from being squeezed into an oval beside long
 * text.
 */
const useStyles = makeStyles()(({ palette, spacing, typography }) => ({
  severityIcon: {
    display: 'inline-grid',
    placeContent: 'center',
    flex: 'none',
    width: 70,
    height: 70,
    border: '5px solid',
    borderRadius: '50%',
    fontSize: 34,
    '& img': { width: 34, height: 34 },
  },
  small: {
    display: 'inline-flex',
    flex: 'none',
    fontSize: 26,
    verticalAlign: 'middle',
    '& img': { width: 26, height: 26 },
  },
  facts: { flex: '1 1 0', borderCollapse: 'collapse', alignSelf: 'start' },
  caption: {
    width: '45%',
    padding: spacing(0.75, 0),
    paddingInlineEnd: spacing(2),
    color: palette.text.secondary,
    verticalAlign: 'top',
  },
  value: {
    padding: spacing(0.75, 0),
    fontWeight: typography.fontWeightBold,
    overflowWrap: 'anywhere',
    verticalAlign: 'top',
  },
}))
