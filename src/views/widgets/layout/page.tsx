import type { CSSProperties, ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'

interface PageProps {
  children: ReactNode
  /** A bar above the content. */
  header?: ReactNode
  /** The ways on. They stay in sight while the content scrolls. */
  actions?: ReactNode
  /** Puts the content in the middle, for a page that says but one thing. */
  isCentred?: boolean
  /** The view's own class names, by place. */
  classes?: { root?: string; content?: string; actions?: string }
  style?: CSSProperties | undefined
}

/** Fills the place that a view gets with what there is to read and, below it, the ways on. */
export function Page({ children, header, actions, isCentred, classes: given = {}, style }: PageProps) {
  const { classes, cx } = useStyles()
  return (
    <div className={cx(classes.root, given.root)} style={style}>
      {header}
      <div className={cx(classes.content, isCentred && classes.centred, given.content)}>{children}</div>
      {actions && <div className={cx(classes.actions, given.actions)}>{actions}</div>}
    </div>
  )
}

const useStyles = makeStyles()(({ palette, spacing }) => {
  const aColumnInTheMiddle = 'max(20px, 50% - 330px)'
  return {
    root: {
      position: 'absolute',
      inset: 0,
      display: 'flex',
      flexDirection: 'column',
      overflow: 'hidden',
      background: palette.background.default,
    },
    content: {
      display: 'flex',
      flexDirection: 'column',
      flex: 1,
      overflow: 'hidden auto',
      padding: `${spacing(4)} ${aColumnInTheMiddle}`,
      '& > *': { flexShrink: 0 },
      /** Below a bar there is room already, be it the page's own or that of the home screen. */
      'header + &, main &': { paddingTop: spacing(1) },
      /** Text that goes on below the ways on fades out above them. */
      '&:not(:last-child)': { maskImage: `linear-gradient(#000 calc(100% - ${spacing(4)}), transparent)` },
    },
    centred: { alignItems: 'center', justifyContent: 'safe center', gap: spacing(3), textAlign: 'center' },
    actions: {
      display: 'flex',
      flexDirection: 'column',
      flexShrink: 0,
      gap: spacing(1),
      width: '100%',
      maxWidth: 480,
      margin: '0 auto',
      padding: spacing(1, 2.5, 3),
      textAlign: 'center',
    },
  }
})
