import { makeStyles } from 'tss-react/mui'
import type { ManualEntryView } from '#contracts/trade-in'
import { EntryControlType } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { CustomButton } from '../widgets/buttons/custom-button.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { ManualEntryChecklist } from './manual-entry-checklist.tsx'
import { ManualEntryField } from './manual-entry-field.tsx'
import { useManualEntries } from './use-manual-entries.ts'

/** A form. The way on comes once everything that it needs is there. */
export function ManualEntry(props: ViewProps<ManualEntryView>) {
  const checklist = props.entryList.find(({ type }) => type === EntryControlType.Checklist)
  return checklist ? <ManualEntryChecklist {...props} entry={checklist} /> : <UsualForm {...props} />
}

function UsualForm(props: ViewProps<ManualEntryView>) {
  return <ManualEntryForm {...props} form={useManualEntries(props)} />
}

type FormProps = ViewProps<ManualEntryView> & { form: ReturnType<typeof useManualEntries> }

/** The form as a page, whatever its entries do to each other. */
export function ManualEntryForm({ strings, continueButtonCaption, children, form }: FormProps) {
  const { classes } = useStyles()
  return (
    <Page
      title={strings.title}
      subtitle={strings.description}
      classes={{ root: classes.container, content: classes.content, title: classes.title }}
      actions={
        form.isComplete && (
          <CustomButton variant="contained" disabled={form.isHeld} onClick={form.finish}>
            {continueButtonCaption}
          </CustomButton>
        )
      }
    >
      <div className={classes.entries}>
        {form.visible.map(entry => (
          <ManualEntryField key={entry.id} entry={entry} form={form} />
        ))}
        {children && <div className={classes.children}>{children}</div>}
      </div>
    </Page>
  )
}

const useStyles = makeStyles({ name: 'ManualEntry' })(({ spacing }) => ({
  container: {},
  content: {},
  title: {},
  entries: { display: 'grid', gap: spacing(2.5), marginTop: spacing(3) },
  /** Views that a flow opens in the form stand in the flow of the page. */
  children: { '&& > *': { position: 'static' } },
}))
