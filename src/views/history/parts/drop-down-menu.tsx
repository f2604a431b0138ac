/*
 * Shows the current choice as a button and the alternatives in a menu beneath it. The choice
 * itself belongs to the caller, who gets the picked item through onSelect and must pass it back as
 * current; only whether the menu is open is kept here.
 */
import { Button, Menu, MenuItem } from '@mui/material'
import { useId, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { useClosedByBack } from '../../widgets/home/back-capture.ts'
import { MaterialIcon } from '../../widgets/icons/material-icon.tsx'

interface DropDownMenuProps {
  current: string
  /**
   * Each text is both label and key, so they must differ from one another.
   */
  items: string[]
  onSelect(item: string): void
  'aria-describedby'?: string
}

/** A text that opens the others that could stand in its place. */
export function DropDownMenu({ current, items, onSelect, ...described }: DropDownMenuProps) {
  const { classes } = useStyles()
  // The button element serves as position and as open state at once: the menu is open exactly
  // while there is an anchor.
  const [anchor, setAnchor] = useState<HTMLElement>()
  const id = useId()
  const close = () => setAnchor(undefined)
  // The handler is passed only while the menu is open; otherwise the hook gets undefined. In the
  // menu below, a click on an item first calls onSelect, then bubbles up to close, so picking the
  // current item closes it too.
  useClosedByBack(anchor && close)
  return (
    <>
      <Button
        {...described}
        className={classes.button}
        aria-haspopup="menu"
        aria-expanded={Boolean(anchor)}
        aria-controls={anchor && id}
        endIcon={<MaterialIcon icon="arrow_drop_down" />}
        onClick={({ currentTarget }) => setAnchor(currentTarget)}
      >
        {current}
      </Button>
      <Menu id={id} anchorEl={anchor ?? null} open={Boolean(anchor)} onClose={close} onClick={close}>
        {items.map(item => (
          <MenuItem
            key={item}
            selected={item === current}
            className={item === current ? classes.current : undefined}
            onClick={() => onSelect(item)}
          >
            {item}
          </MenuItem>
        ))}
      </Menu>
    </>
  )
}

const useStyles = makeStyles({ name: 'DropDownMenu' })(({ typography }) => ({
  button: { minHeight: 44 },
  current: { fontWeight: typography.fontWeightBold },
}))
