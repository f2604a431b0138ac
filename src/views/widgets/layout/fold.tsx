import { ButtonBase, Collapse } from '@mui/material'
import { type ReactNode, useId, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { MaterialIcon } from '../icons/material-icon.tsx'

interface FoldProps {
  /** What stands on the button that opens it. */
  title: ReactNode
  /** Without any, there is nothing to open. */
  children?: ReactNode
  /** A control before the button. */
  start?: ReactNode
  /** One after it. */
  end?: ReactNode
  /** What stands below the title only while the rest is hidden. */
  whileClosed?: ReactNode
  startsOpen?: boolean | undefined
  onToggle?(isOpen: boolean): void
  /** The view's own class names, by place. */
  classes?: { root?: string; header?: string; body?: string }
}

/** A card that shows its title, and all that it holds once the customer opens it. */
export function Fold({
  title,
  children,
  start,
  end,
  whileClosed,
  startsOpen,
  onToggle,
  classes: given = {},
}: FoldProps) {
  const { classes, cx } = useStyles()
  const bodyId = useId()
  const [isOpen, setOpen] = useState(startsOpen === true)
  const toggle = () => {
    setOpen(!isOpen)
    onToggle?.(!isOpen)
  }
  return (
    <div className={cx(classes.root, given.root)}>
      <div className={cx(classes.header, given.header)}>
        {start}
        {children ? (
          <ButtonBase className={classes.title} aria-expanded={isOpen} aria-controls={bodyId} onClick={toggle}>
            {title}
            <MaterialIcon icon="expand_more" className={cx(classes.arrow, isOpen && classes.arrowUp)} />
          </ButtonBase>
        ) : (
          <div className={classes.title}>{title}</div>
        )}
        {end}
      </div>
      {!isOpen && whileClosed}
      <Collapse id={bodyId} in={isOpen && Boolean(children)} mountOnEnter unmountOnExit>
        <div className={cx(classes.body, given.body)}>{children}</div>
      </Collapse>
    </div>
  )
}

const useStyles = makeStyles({ name: 'Fold' })(({ palette, shape, spacing, transitions }) => ({
  root: { overflow: 'hidden', borderRadius: shape.borderRadius, background: palette.background.paper },
  header: { display: 'flex', alignItems: 'center' },
  title: {
    display: 'flex',
    flex: 1,
    gap: spacing(1.5),
    minWidth: 0,
    minHeight: 56,
    padding: spacing(1.5, 2),
    borderRadius: shape.borderRadius,
    textAlign: 'start',
    '&:focus-visible': { outlineOffset: -3 },
  },
  arrow: {
    marginInlineStart: 'auto',
    color: palette.action.active,
    transition: transitions.create('transform', { duration: 150 }),
  },
  arrowUp: { transform: 'rotate(180deg)' },
  body: { padding: spacing(0, 2, 2) },
}))
