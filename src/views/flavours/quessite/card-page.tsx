import type { ComponentProps, ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import { Page } from '../../widgets/layout/page.tsx'
import { lowScreen } from '../../widgets/layout/page-width.ts'
import { ground } from './ground.ts'

export interface CardPageProps extends ComponentProps<typeof Page> {
  /** Stands below the card. */
  below?: ReactNode
}

/** A page on one card, as high as what it says. The card begins on the colour of the bar above it. */
export function CardPage({ classes: given = {}, style, below, ...page }: CardPageProps) {
  const { classes, cx } = useStyles()
  return (
    <div className={cx(classes.ground, given.root)} style={style}>
      <Page
        {...page}
        classes={{
          ...given,
          root: classes.card,
          content: cx(classes.content, given.content),
          actions: cx(classes.actions, given.actions),
        }}
      />
      {below && <div className={classes.below}>{below}</div>}
    </div>
  )
}

const useStyles = makeStyles({ name: 'CardPage' })(theme => {
  const { palette, shadows, spacing } = theme
  const { backgroundColor } = ground(theme)
  return {
    ground: {
      position: 'absolute',
      inset: 0,
      display: 'flex',
      flexDirection: 'column',
      alignItems: 'center',
      padding: spacing(1, 1.5, 2),
      overflowY: 'auto',
      background: `linear-gradient(${backgroundColor} var(--below-bar, 64px), transparent 0) ${palette.background.default}`,
      [lowScreen]: { paddingBottom: spacing(1) },
    },
    card: {
      position: 'relative',
      inset: 'auto',
      flex: '0 1 auto',
      width: '100%',
      maxWidth: 560,
      minHeight: 'min(100%, 200px)',
      borderRadius: 24,
      background: palette.background.paper,
      boxShadow: shadows[3],
      /** There it scrolls away as a whole: beside its ways on there would be no room for what it asks. */
      [lowScreen]: { flexShrink: 0 },
    },
    content: { '&&&': { padding: spacing(3, 2.5) } },
    actions: { paddingBottom: spacing(2.5) },
    below: { flexShrink: 0, width: '100%', maxWidth: 560, padding: spacing(1, 1, 0), textAlign: 'center' },
  }
})
