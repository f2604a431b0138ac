import { isValid, parseISO } from 'date-fns'
import type { Sent } from '#contracts'
import type { EnteredValue, ManualEntry } from '#contracts/trade-in'
import type { FlowToolkit } from '#engine'
import { EntryInputType, generateGuid, hoursUntil, isCheckboxEntry, PassFailText } from '#shared'
import { onPress } from '../../toolkit/index.ts'
import type { EligibilityReporter } from '../eligibility-reporter.ts'
import type { ManualEntryConfig } from '../steps/step-fields.ts'
import { buildManualEntryViewInput } from './manual-entry-input.ts'

/** Prints the form with what was entered so far. */
export interface FormPrinter {
  template?: string | undefined
  print(form: Record<string, string>): Promise<unknown>
}

/** What stands in a form, by entry: it is there again for who comes back to it, as long as the journey lasts. */
const typedIn = new WeakMap<ManualEntryConfig, Map<string, string>>()

/** Shows a form until it is filled in, and writes down what was entered. Passwords stay out of every record. */
export async function runManualEntry(
  form: ManualEntryConfig,
  toolkit: Pick<FlowToolkit, 'action' | 'flow' | 'tx' | 'view' | 'views'>,
  reporter?: EligibilityReporter,
  printer?: FormPrinter,
): Promise<EnteredValue[]> {
  const { action, tx, view, views } = toolkit
  const session = generateGuid()
  reporter?.manualEntryStart(session, form.type)
  const input = buildManualEntryViewInput(form, tx)
  const typed = typedIn.get(form) ?? new Map<string, string>()
  typedIn.set(form, typed)
  const withTyped = (entry: Sent<ManualEntry>) =>
    typed.has(String(entry.id))
      ? { ...entry, strings: { ...entry.strings, value: typed.get(String(entry.id)) } }
      : entry
  const entryList = () => input.entryList.map(withTyped)
  const page = view(0, views.ManualEntry, {
    ...input,
    entryList: entryList(),
    ...(printer && { printButtonCaption: tx('print_button_caption'), printTemplate: printer.template }),
  })
  page.on('entryAdded', ({ entryId, entryValue }) => {
    typed.set(entryId, entryValue)
    page.updateIfShown({ entryList: entryList() })
  })
  page.on(
    'print',
    onPress(toolkit, async ({ inputs }) => {
      await printer?.print(Object.fromEntries(inputs.map(({ id, value }) => [id, value])))
      page.updateIfShown({ printIsClicked: true })
    }),
  )
  const { allEntries = [] } = (await action(page)) ?? {}
  page.remove()

  const entered = allEntries.map(value => judgeDate(form, value))
  if (reporter) report(form, entered, reporter, session)
  return entered
}

const configured = ({ inputFields }: ManualEntryConfig, { entryId }: EnteredValue) =>
  inputFields.find(({ id }) => id === entryId)

/** Where a date must not be too long ago, it is enough to know whether it is. */
function judgeDate(form: ManualEntryConfig, entered: EnteredValue): EnteredValue {
  const { inputType, numberOfValidDays } = configured(form, entered) ?? {}
  if (inputType !== EntryInputType.Date || !numberOfValidDays) return entered
  const date = parseISO(entered.entryValue)
  const hoursLeft = isValid(date) ? hoursUntil(date) : 0
  return { ...entered, entryValue: -hoursLeft / 24 > numberOfValidDays ? PassFailText.Fail : PassFailText.Pass }
}

function report(
  form: ManualEntryConfig,
  entered: EnteredValue[],
  reporter: EligibilityReporter,
  session: string,
): void {
  const told = entered.filter(value => configured(form, value)?.inputType !== EntryInputType.Password)
  const enteredFields = Object.fromEntries(told.map(({ entryId, entryValue }) => [entryId, entryValue]))
  reporter.manualEntryEnd(session, form.type, enteredFields)
  for (const value of told) {
    const entry = configured(form, value)
    if (!entry) continue
    const picked = entry.selectValues?.find(each => each.value === value.entryValue)
    const option = entry.options?.find(({ result }) => result === value.entryValue)
    if (isCheckboxEntry(entry)) value.entryValue = ['', '0'].includes(value.entryValue) ? 'unchecked' : 'checked'
    reporter.questionEnd(
      { id: value.entryId, reportingName: entry.strings?.label },
      {
        resultSelected: PassFailText.Pass,
        answerId: value.entryValue,
        additionalText: picked?.label ?? value.entryValue,
        reportPriority: [picked, option, entry].map(priorityOf).find(priority => priority !== undefined),
      },
    )
  }
}

function priorityOf(configured: object | undefined): number | undefined {
  const { reportPriority } = (configured ?? {}) as { reportPriority?: unknown }
  return typeof reportPriority === 'number' ? reportPriority : undefined
}
