/*
 * A button for one answer in a group. The caller holds the choice and passes it in as `selected`,
 * which sets the colour, the styles and what assistive technology hears.
 */
import { Button, type ButtonProps } from '@mui/material'
import { makeStyles } from 'tss-react/mui'

interface CustomToggleButtonProps extends Pick<ButtonProps, 'children' | 'className' | 'onClick'> {
  selected: boolean
}

/** One of several answers, filled while it is the chosen one. */
export function CustomToggleButton({ selected, className, ...button }: CustomToggleButtonProps) {
  // The caller's class goes last in cx, so its styles win over these; `unselected` is added only
  // while another look than the filled one is needed.
  const { classes, cx } = useStyles()
  return (
    <Button
      {...button}
      variant="contained"
      color={selected ? 'success' : 'inherit'}
      aria-pressed={selected}
      className={cx(classes.root, !selected && classes.unselected, className)}
    />
  )
}

const useStyles = makeStyles({ name: 'CustomToggleButton' })(({ palette, shadows, typography }) => ({
  root: { minHeight: 48, fontWeight: typography.fontWeightBold },
  unselected: {
    background: palette.background.paper,
    color: palette.text.secondary,
    boxShadow: shadows[1],
    '&:hover': { background: palette.background.paper, boxShadow: shadows[3] },
  },
}))
