import {
  Autocomplete,
  Checkbox,
  FormControl,
  FormControlLabel,
  FormHelperText,
  FormLabel,
  Radio,
  RadioGroup,
  TextField,
} from '@mui/material'
import { lazy, Suspense, use, useId } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { ManualEntry } from '#contracts/trade-in'
import { EntryControlType, EntryInputType } from '#shared'
import { ListField, useListOpening } from '../widgets/buttons/list-field.tsx'
import { TextFieldWithKeyboard } from '../widgets/keyboard/text-field-with-keyboard.tsx'
import { loadPatiently } from '../widgets/load-patiently.ts'
import { autofillOf } from '../widgets/phone/autofill.ts'
import { virtualKeyboardContext } from '../widgets/phone/virtual-keyboard-context.ts'
import { Markup } from '../widgets/text/markup.tsx'
import { isDateEntry, type useManualEntries } from './use-manual-entries.ts'

const DateEntry = lazy(async () => ({ default: (await loadPatiently(() => import('./date-entry.tsx'))).DateEntry }))

export interface ManualEntryFieldProps {
  entry: ManualEntry
  form: ReturnType<typeof useManualEntries>
}

/** The control that suits the kind of entry. */
export function ManualEntryField({ entry, form }: ManualEntryFieldProps) {
  const isOnKiosk = use(virtualKeyboardContext)
  switch (entry.type) {
    case EntryControlType.Select:
      return <SelectEntry entry={entry} form={form} />
    case EntryControlType.Autocomplete:
      return isOnKiosk ? <SelectEntry entry={entry} form={form} /> : <SearchEntry entry={entry} form={form} />
    case EntryControlType.Checkbox:
      return <CheckboxEntry entry={entry} form={form} />
    case EntryControlType.Question:
      return entry.options ? <QuestionEntry entry={entry} form={form} /> : null
    default:
      return isDateEntry(entry) ? (
        <Suspense fallback={<TextField disabled fullWidth label={entry.strings.label} />}>
          <DateEntry entry={entry} form={form} />
        </Suspense>
      ) : (
        <TextEntry entry={entry} form={form} />
      )
  }
}

function TextEntry({ entry, form }: ManualEntryFieldProps) {
  const { id, inputType, strings, error, required = false } = entry
  const isWrong = form.isWrong(entry)
  const isLong = inputType === EntryInputType.LongText
  return (
    <TextFieldWithKeyboard
      name={id}
      fullWidth
      required={required}
      label={<Markup html={strings.label} />}
      placeholder={strings.placeholder ?? ''}
      value={strings.value ?? form.textOf(entry)}
      error={isWrong}
      helperText={(isWrong ? strings.errorMessage || error?.helperText : undefined) ?? strings.helperText}
      type={isLong ? 'text' : inputType}
      autoComplete={autofillOf(inputType === EntryInputType.Email ? 'email' : id)}
      {...(isLong && { multiline: true, minRows: 3, maxRows: 7 })}
      onChange={({ target }) => form.enter(entry, target.value)}
    />
  )
}

function SelectEntry({ entry, form }: ManualEntryFieldProps) {
  const { id, strings, error, required = false, selectValues = [] } = entry
  return (
    <ListField
      name={id}
      disabled={entry.isDisabled ?? false}
      required={required}
      label={<Markup html={strings.label} />}
      value={form.textOf(entry)}
      helperText={error?.helperText ?? strings.helperText}
      values={selectValues}
      onPick={value => form.enter(entry, value)}
    />
  )
}

function SearchEntry({ entry, form }: ManualEntryFieldProps) {
  const { id, strings, error, required = false, selectValues = [] } = entry
  const { classes } = useStyles()
  const value = form.textOf(entry)
  const opening = useListOpening()
  return (
    <Autocomplete
      {...opening}
      className={classes.search}
      options={selectValues}
      value={selectValues.find(each => each.value === value) ?? null}
      isOptionEqualToValue={(one, other) => one.value === other.value}
      onChange={(_, picked) => form.enter(entry, picked?.value ?? '', picked)}
      renderInput={field => (
        <TextField
          {...field}
          name={id}
          required={required}
          label={<Markup html={strings.label} />}
          placeholder={strings.placeholder ?? ''}
          helperText={error?.helperText ?? strings.helperText}
        />
      )}
    />
  )
}

function CheckboxEntry({ entry, form }: ManualEntryFieldProps) {
  const { classes } = useStyles()
  return (
    <FormControlLabel
      className={classes.checkbox}
      required={entry.required ?? false}
      label={entry.strings.label}
      control={
        <Checkbox
          name={entry.id}
          defaultChecked={form.textOf(entry) === '1'}
          onChange={(_, isTicked) => form.enter(entry, isTicked ? '1' : '', null)}
        />
      }
    />
  )
}

function QuestionEntry({ entry, form }: ManualEntryFieldProps) {
  const { strings, required = false, options = [] } = entry
  const { classes } = useStyles()
  const labelId = useId()
  return (
    <FormControl required={required} className={classes.question}>
      <FormLabel id={labelId}>
        <Markup html={strings.label} />
      </FormLabel>
      <RadioGroup
        row
        aria-labelledby={labelId}
        value={form.chosenOption(entry)?.id ?? ''}
        onChange={(_, optionId) => form.choose(entry, optionId)}
      >
        {options.map(option => (
          <FormControlLabel
            key={option.id}
            value={option.id}
            control={<Radio className={classes.box} />}
            label={<Markup html={option.caption} />}
          />
        ))}
      </RadioGroup>
      {strings.helperText && <FormHelperText>{strings.helperText}</FormHelperText>}
    </FormControl>
  )
}

const useStyles = makeStyles({ name: 'ManualEntryField' })(({ palette, shape, spacing }) => ({
  checkbox: { margin: 0, '& .MuiCheckbox-root': { padding: 10 } },
  question: { padding: spacing(2), borderRadius: shape.borderRadius, background: palette.background.paper },
  box: { padding: 10 },
  search: { '& .MuiAutocomplete-input.MuiAutocomplete-input': { height: 30 } },
}))
