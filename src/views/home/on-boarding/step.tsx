/*
 * Draws one list item with its circle, icon and content, and its own stretch of the line. The line
 * is no element shared by the list: each item paints a piece in '::before', and the pieces meet at
 * the edges of the items. Space between the items would therefore break it.
 */
import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import { Icon } from '../../widgets/icons/icon.tsx'

interface StepProps {
  isFirst?: boolean
  isLast?: boolean
  icon?: IconDescriptor | undefined
  /** Draws the line alone. */
  hideCircle?: boolean | undefined
  children: ReactNode
}

/** One of several steps that a line joins from top to bottom. */
export function Step({ isFirst, isLast, icon, hideCircle, children }: StepProps) {
  const { classes, cx } = useStyles()
  return (
    <li className={cx(classes.step, !isFirst && classes.altBefore, isLast && classes.lastBefore)}>
      {!hideCircle && <span className={cx(classes.circle, isFirst && classes.fullCircle)} />}
      <Icon icon={icon} classesIcon={classes.icon} materialProps={{ color: 'primary', fontSize: 'large' }} />
      <div className={classes.text}>{children}</div>
    </li>
  )
}

/**
 * The line is centred on the circle: 7.5 plus half its width of 2 gives 8.5, half of 17. It starts
 * at 14 in the first step and at 0 in later ones, and ends after 20 in the last. The circle's own
 * background covers the line behind it.
 */
const useStyles = makeStyles({ name: 'Step' })(({ palette, spacing }) => ({
  step: {
    position: 'relative',
    display: 'flex',
    gap: spacing(2),
    padding: spacing(1, 0, 2, 4),
    '&::before': {
      content: "''",
      position: 'absolute',
      insetInlineStart: 7.5,
      top: 14,
      bottom: 0,
      width: 2,
      background: palette.text.secondary,
      opacity: 0.3,
    },
  },
  altBefore: { '&::before': { top: 0 } },
  lastBefore: { '&::before': { bottom: 'auto', height: 20 } },
  circle: {
    position: 'absolute',
    insetInlineStart: 0,
    top: 12,
    width: 17,
    height: 17,
    border: `2px solid ${palette.primary.light}`,
    borderRadius: '50%',
    background: palette.background.default,
  },
  fullCircle: { background: palette.primary.light },
  text: { flex: 1, minWidth: 0 },
  icon: { width: 48, height: 48, objectFit: 'contain', textAlign: 'center' },
}))
