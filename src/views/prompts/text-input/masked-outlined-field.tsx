import type { TextFieldProps } from '@mui/material'
import { InputMask } from '@react-input/mask'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import { Icon } from '../../widgets/icons/icon.tsx'
import { TextFieldWithKeyboard } from '../../widgets/keyboard/text-field-with-keyboard.tsx'
import { textMaskTokens } from './text-mask.ts'

export type MaskedOutlinedFieldProps = Omit<TextFieldProps, 'variant' | 'slotProps' | 'classes'> & {
  /** Colours the outline; nothing is said about the value while it is absent. */
  isValid?: boolean | undefined
  /** Stands at the end of a field with a valid value. */
  icon?: IconDescriptor | undefined
  /** The form of the value, kept in sight while it is typed. */
  mask?: string[] | undefined
  labelledBy?: string | undefined
  describedBy?: string | undefined
  /** Another look's class names, by rule name. */
  classes?: { notchedOutlineError?: string }
}

/** An outlined field that tells by its colour whether its value will do. */
export function MaskedOutlinedField({
  isValid,
  icon,
  mask,
  labelledBy,
  describedBy = '',
  classes: given,
  ...props
}: MaskedOutlinedFieldProps) {
  const { classes } = useStyles(undefined, { props: { classes: given } })
  const settings = mask && maskSettings(mask)
  const notchedOutline =
    isValid === undefined
      ? classes.notchedOutline
      : isValid
        ? classes.notchedOutlineSuccess
        : classes.notchedOutlineError
  return (
    <TextFieldWithKeyboard
      {...props}
      value={props.value || settings?.mask || ''}
      fullWidth
      slotProps={{
        input: {
          classes: { root: classes.root, focused: classes.focused, input: classes.input, notchedOutline },
          endAdornment: isValid && <Icon icon={icon} classesIcon={classes.success} />,
          ...(settings && { inputComponent: InputMask }),
        },
        htmlInput: {
          'aria-labelledby': labelledBy,
          'aria-invalid': isValid === false,
          'aria-describedby': withHelperText(describedBy, props),
          ...settings,
        },
      }}
    />
  )
}

/** What describes a field, with the text below it, which would otherwise be left out. */
export function withHelperText(describedBy: string, { id, helperText }: Pick<TextFieldProps, 'id' | 'helperText'>) {
  return (helperText ? `${describedBy} ${id}-helper-text` : describedBy) || undefined
}

/** Blanks of two kinds keep the places of digits and of other characters. */
const blanks = { digit: '\u2000', other: '\u2001' }

function maskSettings(tokens: string[]) {
  const mask = tokens.map(token => {
    if (token === textMaskTokens.digit) return blanks.digit
    return token === textMaskTokens.other ? blanks.other : token
  })
  return { mask: mask.join(''), replacement: { [blanks.digit]: /\d/, [blanks.other]: /\D/ }, showMask: true }
}

const useStyles = makeStyles({ name: 'MaskedOutlinedField' })(({ palette }) => {
  const outline = (borderColor: string) => ({ '&&&': { borderColor } })
  return {
    root: {},
    focused: {},
    notchedOutline: {},
    notchedOutlineSuccess: outline(palette.success.main),
    notchedOutlineError: outline(palette.error.main),
    success: { maxWidth: 24, color: palette.success.main },
    input: { padding: '15px 16px' },
  }
})
