/*
 * Draws a tinted box with an icon and a line of text, or nothing where there is no text.
 */
import { alpha } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import { Icon } from '../widgets/icons/icon.tsx'
import { Markup } from '../widgets/text/markup.tsx'

/** Tells, on the page where the customer can do something about it, that a connection is not there. */
export function ConnectionNotice({ icon, text }: { icon?: IconDescriptor | undefined; text: string | undefined }) {
  const { classes } = useStyles()
  // The text alone decides: an icon without one shows nothing. This return has to stay below
  // useStyles, because hooks must run in the same order on every render.
  if (!text) return null
  // The status role lets screen readers announce the text without interrupting.
  return (
    <div role="status" className={classes.notice}>
      <Icon icon={icon} classesIcon={classes.icon} />
      <Markup html={text} />
    </div>
  )
}

const useStyles = makeStyles()(({ palette, shape, spacing }) => ({
  notice: {
    display: 'flex',
    alignItems: 'center',
    gap: spacing(1.5),
    width: '100%',
    marginTop: spacing(2),
    padding: spacing(1.5, 2),
    borderRadius: shape.borderRadius,
    background: alpha(palette.error.main, 0.08),
    textAlign: 'start',
  },
  icon: { color: palette.error.main },
}))
