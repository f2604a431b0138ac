/*
 * Draws the entries of a form on a card, or hands over to the shared checklist where the list
 * holds a checklist entry. What is entered lives in `useManualEntries`; the form wraps its `enter`
 * and passes the wrapped object to the fields, so that fields, rows and buttons share one state.
 * Where a print caption is given, `print` only sends an event, and finishing waits until the
 * `printIsClicked` prop comes back true.
 */
import { makeStyles } from 'tss-react/mui'
import type { ManualEntry as Entry, ManualEntryView } from '#contracts/trade-in'
import { EntryControlType } from '#shared'
import type { ViewProps } from '../../display/view-props.ts'
import { ManualEntryChecklist } from '../../trade-in/manual-entry-checklist.tsx'
import { ManualEntryField } from '../../trade-in/manual-entry-field.tsx'
import { useManualEntries } from '../../trade-in/use-manual-entries.ts'
import { CustomMuiButton } from '../../widgets/buttons/custom-mui-button.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import { CardPage } from './card-page.tsx'
import { CodeTicket } from './code-ticket.tsx'

type Props = ViewProps<ManualEntryView>

/** A form on a card. Some have to be printed before they count. */
export function QuessiteManualEntry(props: Props) {
  // One checklist entry decides for the whole list: the first one found becomes `entry`, and
  // `EntryForm` with its hooks is not mounted.
  const checklist = props.entryList.find(({ type }) => type === EntryControlType.Checklist)
  return checklist ? <ManualEntryChecklist {...props} entry={checklist} Layout={CardPage} /> : <EntryForm {...props} />
}

function EntryForm(props: Props) {
  const { strings, continueButtonCaption, exitButtonCaption, exitOnDone, partnerRef, children, event } = props
  const { printButtonCaption, printIsClicked } = props
  const { classes } = useStyles()
  const entries = useManualEntries(props)
  // The spread comes first, so that `enter` alone is replaced. The cut is made before the hook
  // sees the text, so its event and the field agree: with `maxDigits` 4, 12345 becomes 1234.
  // Without `maxDigits` the slice has no end and keeps everything.
  const form: typeof entries = {
    ...entries,
    // What is typed ends where the entry has no more room. What is chosen from a list counts whole.
    enter: (entry, text, ...chosen) =>
      entries.enter(entry, entry.selectValues ? text : text.slice(0, entry.maxDigits), ...chosen),
  }
  // Holds both buttons. The finishing button has the print condition on top of it.
  const isHeld = !form.isComplete || form.isHeld
  const print = () => {
    event('print', { inputs: form.visible.map(entry => ({ id: entry.id, value: form.textOf(entry) })) })
  }
  // An entry's `length` is its share of the row in percent, 100 if absent. Two of 50 take 50% -
  // 20px each, which with the gap of 20px fits one line, and `flexGrow` fills the rest.
  return (
    <CardPage
      title={strings.title}
      subtitle={strings.description}
      classes={{ root: classes.container, title: classes.title }}
      actions={
        <>
          {printButtonCaption && (
            <CustomMuiButton fullWidth variant="outlined" disabled={isHeld} onClick={print}>
              <Markup html={printButtonCaption} />
            </CustomMuiButton>
          )}
          <CustomMuiButton
            fullWidth
            variant="contained"
            disabled={isHeld || Boolean(printButtonCaption && !printIsClicked)}
            onClick={form.finish}
          >
            <Markup html={exitOnDone ? exitButtonCaption : continueButtonCaption} />
          </CustomMuiButton>
          <Markup component="p" variant="body2" className={classes.required} html={strings.requiredFieldsError} />
        </>
      }
    >
      <div className={classes.entries}>
        {rowsOf(form.visible).map(row => (
          <div key={row[0]?.id} className={classes.row}>
            {row.map(entry => (
              <div key={entry.id} style={{ flexBasis: `calc(${entry.length ?? 100}% - 20px)` }}>
                <ManualEntryField entry={entry} form={form} />
              </div>
            ))}
          </div>
        ))}
      </div>
      {partnerRef && <CodeTicket code={partnerRef} />}
      {children && <div className={classes.children}>{children}</div>}
    </CardPage>
  )
}

/** Some entries ask for a new row. */
function rowsOf(entries: Entry[]): Entry[][] {
  // The first row is open from the start, so an entry needs no `newLine` to have a place. For a,
  // b, c with `newLine` on b the result is [a], [b, c].
  const rows: Entry[][] = [[]]
  for (const entry of entries) {
    if (entry.newLine) rows.push([])
    rows.at(-1)?.push(entry)
  }
  // A first entry that asks for a new row leaves the opening row empty, and so does an empty list.
  // Such rows go, which also gives each row a first entry for its key.
  return rows.filter(row => row.length > 0)
}

const useStyles = makeStyles({ name: 'ManualEntry' })(({ palette, spacing }) => ({
  container: {},
  title: {},
  entries: { display: 'grid', gap: 20, margin: spacing(3, 0, 2) },
  /** Entries share it as far as each has room for its words. */
  row: { display: 'flex', flexWrap: 'wrap', gap: 20, '& > *': { flexGrow: 1, minWidth: 'min(100%, 130px)' } },
  required: { color: palette.text.secondary },
  /** Views that a flow opens in the form stand in the flow of the page. */
  children: { '&& > *, && > * > *': { position: 'static' } },
}))
