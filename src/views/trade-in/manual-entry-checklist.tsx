/*
 * Shows the fieldset of an entry as boxes to tick, and lets the customer go on once all are
 * ticked. The ticks live in this component, keyed by item id; each change is also reported as an
 * event, and the complete list goes out through `done` at the end.
 */
import { Checkbox, FormControlLabel, Paper } from '@mui/material'
import { type ComponentProps, type ComponentType, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { ManualEntry as Entry, ManualEntryView } from '#contracts/trade-in'
import type { ViewProps } from '../display/view-props.ts'
import { CustomButton } from '../widgets/buttons/custom-button.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'

type ManualEntryChecklistProps = ViewProps<ManualEntryView> & {
  entry: Entry
  /** Another look's page. */
  Layout?: ComponentType<ComponentProps<typeof Page>>
}

/** A list to tick off. The way on opens with the last tick. */
export function ManualEntryChecklist({ Layout = Page, ...props }: ManualEntryChecklistProps) {
  const { entry, strings, continueButtonCaption, hideChecklistTopContinueButton, event, done } = props
  const { classes } = useStyles()
  // An entry without a fieldset gives an empty list, for which `every` below is true, so the
  // button is enabled at once.
  const items = entry.fieldset ?? []
  // Runs on the first render only. Items that arrive later have no state and count as unticked,
  // and a changed defaultState has no effect.
  const [states, setStates] = useState(() =>
    Object.fromEntries(items.map(({ id, defaultState }) => [id, defaultState])),
  )
  const toggle = (entryId: string) => {
    // Anything but 'checked' turns into 'checked', so an item with no default needs one press, not
    // two.
    const entryValue = states[entryId] === 'checked' ? 'unchecked' : 'checked'
    // The new value is worked out first and used for both the state and the event, because
    // `states` still holds the old one until the next render.
    setStates({ ...states, [entryId]: entryValue })
    event('entryAdded', { entryId, entryValue })
  }
  // One element used in two places, above the list and in the page's actions, so both open
  // together. The answer keeps the order of the items, not that of the ticks.
  const button = (
    <CustomButton
      variant="contained"
      disabled={!items.every(({ id }) => states[id] === 'checked')}
      onClick={() => done({ allEntries: items.map(({ id }) => ({ entryId: id, entryValue: states[id] ?? '' })) })}
    >
      {continueButtonCaption}
    </CustomButton>
  )
  return (
    <Layout title={strings.title} subtitle={strings.description} actions={button}>
      <div className={classes.list}>
        {!hideChecklistTopContinueButton && button}
        {items.map(({ id, strings: { label }, icon }) => (
          <Paper key={id} elevation={0} className={classes.item}>
            <FormControlLabel
              className={classes.label}
              label={<Markup html={label} />}
              control={
                <Checkbox
                  className={classes.box}
                  checked={states[id] === 'checked'}
                  onChange={() => toggle(id)}
                  {...(icon && {
                    icon: <img src={icon.icon} alt="" />,
                    checkedIcon: <img src={icon.checkedIcon} alt="" />,
                  })}
                />
              }
            />
          </Paper>
        ))}
      </div>
    </Layout>
  )
}

const useStyles = makeStyles({ name: 'ManualEntryChecklist' })(({ spacing }) => ({
  list: { display: 'grid', gap: spacing(1), marginTop: spacing(3) },
  item: { padding: spacing(0.5, 1.5) },
  label: { width: '100%', margin: 0 },
  box: { padding: 10 },
}))
