import type { ManualEntry as Entry, ManualEntryView, SelectValue } from '#contracts/trade-in'
import { EntryControlType } from '#shared'
import type { ViewProps } from '../../display/view-props.ts'
import { ManualEntryForm } from '../../trade-in/manual-entry.tsx'
import { ManualEntryChecklist } from '../../trade-in/manual-entry-checklist.tsx'
import { useManualEntries } from '../../trade-in/use-manual-entries.ts'

type Props = ViewProps<ManualEntryView>

/** A form whose lists can wait for, and depend on, what was chosen before. */
export function TessalineManualEntry(props: Props) {
  const checklist = props.entryList.find(({ type }) => type === EntryControlType.Checklist)
  return checklist ? <ManualEntryChecklist {...props} entry={checklist} /> : <ChainedForm {...props} />
}

function ChainedForm(props: Props) {
  const { entryList } = props
  const form = useManualEntries({ ...props, disableContinueButton: false })

  function enter(entry: Entry, text: string, selectValue?: SelectValue | null): void {
    const dependent = entryList.find(({ valuesDependingOnInputId }) => valuesDependingOnInputId === entry.id)
    if (dependent) form.enter(dependent, '', selectValue)
    const isUnticked = entry.type === EntryControlType.Checkbox && text === ''
    form.enter(entry, isUnticked ? '0' : text, selectValue)
  }
  const isLocked = (entry: Entry) => {
    const before = entryList[entryList.indexOf(entry) - 1]
    return entry.disableIfPreviousPropertyIsNotFilled === true && before !== undefined && form.textOf(before) === ''
  }

  /** Only the values that go with the other entry are offered. */
  const withOwnValues = (entry: Entry): Entry => {
    const other = entryList.find(({ id }) => id === entry.valuesDependingOnInputId)
    const wanted = other ? form.textOf(other) : ''
    const selectValues = entry.selectValues?.filter(({ value }) => value.includes(wanted))
    return { ...entry, selectValues, isDisabled: isLocked(entry) }
  }
  return (
    <ManualEntryForm
      {...props}
      form={{
        ...form,
        visible: form.visible.map(withOwnValues),
        enter: ({ id }, ...entered) => {
          const entry = entryList.find(each => each.id === id)
          if (entry) enter(entry, ...entered)
        },
      }}
    />
  )
}
