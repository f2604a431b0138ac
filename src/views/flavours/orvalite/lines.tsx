/*
 * Draws a plain list of full-width rows to press. Lines gives the ul or ol without bullets, and
 * Line gives the li that has to stand directly inside it.
 */
import { ButtonBase, type ButtonBaseProps } from '@mui/material'
import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'

/** What this look's pages mostly consist of: ways on, one below the other. */
export function Lines({ component: List = 'ul', children }: { component?: 'ul' | 'ol'; children: ReactNode }) {
  return <List className={useStyles().classes.lines}>{children}</List>
}

interface LineProps extends Pick<ButtonBaseProps, 'children' | 'onClick'> {
  className?: string | undefined
  onPress?(): void
}

/**
 * The other button props are spread after onClick, so an onClick passed along with onPress wins
 * and onPress is not called.
 */
export function Line({ className, onPress, children, ...button }: LineProps) {
  const { classes, cx } = useStyles()
  return (
    <li>
      <ButtonBase className={cx(classes.line, className)} onClick={onPress} {...button}>
        {children}
      </ButtonBase>
    </li>
  )
}

const useStyles = makeStyles()(({ palette, spacing }) => ({
  lines: { margin: 0, padding: 0, listStyle: 'none' },
  line: {
    gap: spacing(1.5),
    width: '100%',
    minHeight: 52,
    padding: spacing(1, 0.5),
    borderBottom: `1px solid ${palette.divider}`,
    font: 'inherit',
    textAlign: 'start',
  },
}))
