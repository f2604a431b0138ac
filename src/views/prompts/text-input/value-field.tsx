import { type ComponentType, type KeyboardEvent, lazy, Suspense, use, useId } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { TextInput } from '#contracts/prompts'
import { InputType, ValidationType } from '#shared'
import { CodeInput } from '../../widgets/codes/code-input.tsx'
import { loadPatiently } from '../../widgets/load-patiently.ts'
import { autofillOf } from '../../widgets/phone/autofill.ts'
import { virtualKeyboardContext } from '../../widgets/phone/virtual-keyboard-context.ts'
import { Markup } from '../../widgets/text/markup.tsx'
import { MaskedOutlinedField, type MaskedOutlinedFieldProps } from './masked-outlined-field.tsx'

const DateInput = lazy(async () => ({
  default: (await loadPatiently(() => import('./date-input.tsx'))).DateInput,
}))

interface ValueFieldProps extends TextInput {
  value: string
  isValid?: boolean | undefined
  /** Names the field where it has no label of its own. */
  titleId: string
  /** The texts that say what it is for, and what is wrong with its last value. */
  describedBy?: string | undefined
  onKeyDown(press: KeyboardEvent): void
  onValue(text: string): void
  /** Another look's field. */
  Field?: ComponentType<MaskedOutlinedFieldProps>
}

/** The control that suits the kind of value: a field, boxes for a code or a calendar. */
export function ValueField({ validationFunction, validationOptions, inputType, ...props }: ValueFieldProps) {
  const {
    value,
    isValid,
    titleId,
    describedBy,
    onKeyDown,
    onValue,
    strings = {},
    icon,
    mask,
    Field = MaskedOutlinedField,
  } = props
  const { autoFocus = false, disabled = false, required = false, error = false, name } = props
  const { classes, cx } = useStyles()
  const fieldId = useId()
  const isOnKiosk = use(virtualKeyboardContext)
  if (validationFunction === ValidationType.Date) {
    return (
      <Suspense fallback={<div className={classes.calendar} aria-busy />}>
        <DateInput value={value} disabled={disabled} onDate={onValue} />
      </Suspense>
    )
  }
  // What was refused stays wrong until it is changed, but an empty field is not wrong yet.
  const isRight = value ? isValid && !(error && value === strings.defaultValue) : undefined
  const verdict = isRight === undefined ? undefined : classes[isRight ? 'success' : 'error']
  const field = { value, autoFocus, disabled, error, name, onKeyDown }
  if (validationFunction === ValidationType.PIN6 && !isOnKiosk) {
    const digits = validationOptions?.otacDigits ?? 6
    return (
      <CodeInput
        {...field}
        className={cx(classes.reactCodeInput, verdict)}
        digits={digits}
        type={inputType}
        aria-labelledby={titleId}
        aria-describedby={describedBy}
        onCode={onValue}
      />
    )
  }
  return (
    <div className={verdict}>
      <label htmlFor={fieldId}>
        <Markup className={cx(classes.label, classes.boldText)} html={strings.label} />
      </label>
      <Field
        {...field}
        id={fieldId}
        type={inputType === InputType.DateTime ? 'datetime-local' : inputType}
        required={required}
        autoComplete={autofillOf(validationFunction)}
        placeholder={strings.placeholder}
        icon={icon}
        mask={mask}
        isValid={isRight}
        helperText={error && strings.helperText}
        labelledBy={strings.label ? undefined : titleId}
        describedBy={describedBy}
        onChange={({ target }) => onValue(target.value)}
      />
    </div>
  )
}

const useStyles = makeStyles({ name: 'TextInputPrompt' })(({ spacing }) => ({
  label: { display: 'block', marginBottom: spacing(1) },
  boldText: { fontWeight: 700 },
  reactCodeInput: {},
  success: {},
  error: {},
  /** As high as the calendar that comes. */
  calendar: { height: 362 },
}))
