import { Typography } from '@mui/material'
import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import { Markup } from '../text/markup.tsx'

interface HeaderBlockProps {
  title?: string | undefined
  subtitle?: string | undefined
  /** Buttons, beside the texts where there is room for both. */
  children?: ReactNode
  /** The view's own class names, by place. */
  classes?: { bold?: string | undefined; subtitle?: string | undefined }
}

/** What a page is about, and what can be done with all of it. */
export function HeaderBlock({ title, subtitle, children, classes: given = {} }: HeaderBlockProps) {
  const { classes, cx } = useStyles()
  return (
    <div className={classes.header}>
      <div className={classes.texts}>
        {title && (
          <Typography component="h2" variant="h1" className={cx(classes.bold, given.bold)}>
            <Markup html={title} />
          </Typography>
        )}
        <Markup component="p" className={cx(classes.subtitle, given.subtitle)} html={subtitle} />
      </div>
      {children && <div className={classes.buttons}>{children}</div>}
    </div>
  )
}

const useStyles = makeStyles({ name: 'HeaderBlock' })(({ breakpoints, palette, spacing }) => ({
  header: {
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing(2, 3),
    [breakpoints.down(993)]: { flexDirection: 'column', alignItems: 'stretch' },
  },
  texts: { flex: 1, minWidth: 0 },
  bold: {},
  subtitle: { marginTop: spacing(0.5), color: palette.text.secondary },
  buttons: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: spacing(1, 2) },
}))
