import { Dialog, TextField, type TextFieldProps } from '@mui/material'
import { type ChangeEvent, use, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { CloseButton } from '../buttons/close-button.tsx'
import { inFrontContext } from '../phone/in-front-context.ts'
import { sharedComputerContext } from '../phone/shared-computer-context.ts'
import { virtualKeyboardContext } from '../phone/virtual-keyboard-context.ts'
import { Keyboard } from './keyboard.tsx'

/**
 * A text field, which announces what is wrong with it once it is left. On a store's kiosk a touch opens it large, over
 * keys on the screen, unless it is a list to choose from.
 */
export function TextFieldWithKeyboard({ helperText, ...props }: TextFieldProps) {
  const [wasLeft, setLeft] = useState(false)
  const Field = use(virtualKeyboardContext) && !props.select ? KioskTextField : TextField
  return (
    <Field
      {...props}
      // A shared computer would offer what one customer typed to the next.
      autoComplete={use(sharedComputerContext) ? 'off' : props.autoComplete}
      helperText={props.error && helperText && wasLeft ? <span role="alert">{helperText}</span> : helperText}
      onFocus={() => setLeft(false)}
      onBlur={() => setLeft(true)}
    />
  )
}

function KioskTextField({ value, defaultValue = '', onChange, className, ...field }: TextFieldProps) {
  const { classes, cx } = useStyles()
  const [isOpen, open] = useState(false)
  const [ownText, keepText] = useState(String(defaultValue))
  const text = value === undefined ? ownText : String(value)
  const change = (event: ChangeEvent<HTMLInputElement>) => {
    keepText(event.target.value)
    onChange?.(event)
  }
  const changeByKey = (typed: string) => change({ target: { value: typed } } as ChangeEvent<HTMLInputElement>)
  return (
    <>
      <TextField
        {...field}
        value={text}
        onChange={change}
        onClick={press => {
          field.onClick?.(press)
          open(!field.disabled)
        }}
        className={cx(className, classes.textField)}
      />
      <Dialog
        fullScreen
        open={use(inFrontContext) && isOpen}
        onClose={() => open(false)}
        classes={{ paper: classes.dialog }}
      >
        <div className={classes.bar}>
          <TextField
            fullWidth
            variant="standard"
            label={field.label}
            placeholder={field.placeholder}
            autoComplete={field.autoComplete}
            slotProps={{ htmlInput: field.slotProps?.htmlInput }}
            value={text}
            onChange={change}
            className={classes.largeField}
          />
          <CloseButton onClick={() => open(false)} />
        </div>
        <Keyboard value={text} onChange={changeByKey} onEnter={() => open(false)} />
      </Dialog>
    </>
  )
}

const useStyles = makeStyles({ name: 'TextFieldWithKeyboard' })(({ palette, spacing }) => ({
  textField: { borderTopLeftRadius: 0 },
  dialog: { background: palette.primary.main, color: palette.primary.contrastText },
  bar: {
    display: 'flex',
    alignItems: 'center',
    gap: spacing(2),
    padding: spacing(2),
    '& .MuiIconButton-root': { color: 'inherit' },
  },
  largeField: {
    '& .MuiInputBase-root, & .MuiInputLabel-root, & .MuiInputLabel-root.Mui-focused': {
      color: palette.primary.contrastText,
    },
    '& .MuiInputLabel-root': { fontSize: 18 },
    '& input': { fontSize: 30, fontWeight: 700, letterSpacing: 4, textAlign: 'center' },
  },
}))
