import type { Sent } from '#contracts'
import type { ManualEntry, ManualEntryView } from '#contracts/trade-in'
import type { Translate } from '#engine'
import type { ManualEntryConfig } from '../steps/step-fields.ts'

/** What the view draws of a configured form. */
export function buildManualEntryViewInput(
  form: ManualEntryConfig,
  tx: Translate,
): Sent<ManualEntryView['input']> & { entryList: Sent<ManualEntry>[] } {
  const { title = '', description = '', requiredFieldsError = '', buttonContinueCaption = '', buttonExitCaption } = form
  return {
    strings: { title: tx(title), description: tx(description), requiredFieldsError: tx(requiredFieldsError) },
    continueButtonCaption: tx(buttonContinueCaption),
    exitButtonCaption: buttonExitCaption && tx(buttonExitCaption),
    hideChecklistTopContinueButton: form.hideChecklistTopContinueButton,
    disableContinueButton: form.disableContinueButton,
    exitOnDone: form.exitOnDone,
    partnerRef: form.partnerRef,
    entryList: form.inputFields.map(entry => translateEntry(entry, tx)),
  }
}

function translateEntry(entry: ManualEntry, tx: Translate): Sent<ManualEntry> {
  const { error, fieldset, selectValues, options } = entry
  return {
    ...entry,
    strings: translateStrings(entry.strings, tx),
    ...(error && {
      error: { ...error, helperText: tx(error.helperText ?? ''), label: tx(error.label ?? '') },
    }),
    ...(fieldset && { fieldset: fieldset.map(item => ({ ...item, strings: translateStrings(item.strings, tx) })) }),
    ...(selectValues && {
      selectValues: selectValues.map(each => ({ ...each, label: tx(each.label), value: String(tx(each.value)) })),
    }),
    ...(options && { options: options.map(option => ({ ...option, caption: tx(option.caption) })) }),
  }
}

function translateStrings(strings: ManualEntry['strings'] = {}, tx: Translate): Sent<ManualEntry['strings']> {
  const { helperText = '', label = '', defaultValue = '', placeholder, errorMessage, value } = strings
  return {
    helperText: tx(helperText),
    label: tx(label),
    defaultValue: tx(defaultValue),
    placeholder: placeholder && tx(placeholder),
    errorMessage: errorMessage && tx(errorMessage),
    value,
  }
}
