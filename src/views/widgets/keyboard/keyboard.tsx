import { Button } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'

interface KeyboardProps {
  value?: string | undefined
  /** Takes the whole text after each key. */
  onChange(text: string): void
  onEnter(): void
}

const rows = ['1234567890-', 'qwertyuiop*#', "asdfghjkl;'", 'zxcvbnm,./\\']

/** Keys for those who have no others. Shift stays until it is pressed again. */
export function Keyboard({ value = '', onChange, onEnter }: KeyboardProps) {
  const { classes, cx } = useStyles()
  const [isCapsLockActive, setCapsLock] = useState(false)
  const key = (caption: string, onPress: () => void, isLong = false, isPressed?: boolean) => (
    <Button
      key={caption}
      variant="contained"
      color="inherit"
      className={cx(classes.key, isLong && classes.long)}
      aria-pressed={isPressed}
      onClick={onPress}
    >
      {caption}
    </Button>
  )
  const characters = (row = '') =>
    [...row].map(character => {
      const typed = isCapsLockActive ? character.toUpperCase() : character
      return key(typed, () => onChange(value + typed))
    })
  const [digits, top, middle, bottom] = rows
  return (
    <div className={classes.keyboard}>
      <div className={classes.row}>
        {characters(digits)}
        {key('Backspace', () => onChange(value.slice(0, -1)), true)}
      </div>
      <div className={classes.row}>{characters(top)}</div>
      <div className={classes.row}>{characters(middle)}</div>
      <div className={classes.row}>
        {key('Shift', () => setCapsLock(!isCapsLockActive), true, isCapsLockActive)}
        {characters(bottom)}
      </div>
      <div className={classes.row}>
        {key('Space', () => onChange(`${value} `), true)}
        {characters('@')}
        {key('Enter', onEnter)}
      </div>
    </div>
  )
}

const useStyles = makeStyles({ name: 'Keyboard' })(({ palette, spacing }) => ({
  keyboard: {
    display: 'flex',
    flexDirection: 'column',
    gap: spacing(0.5),
    width: '100%',
    height: '100%',
    padding: spacing(0.5),
    background: palette.background.default,
  },
  row: { display: 'flex', flex: 1, gap: spacing(0.5) },
  key: {
    flex: 1,
    minWidth: 0,
    padding: 0,
    borderRadius: spacing(1),
    background: palette.background.paper,
    color: palette.text.primary,
    fontSize: '1.8vw',
    textTransform: 'none',
    '&[aria-pressed=true]': { background: palette.primary.main, color: palette.primary.contrastText },
  },
  long: { flex: 2.5 },
}))
