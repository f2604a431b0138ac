import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { MultiOptionSingleSelectionView } from '#contracts/trade-in'
import type { ViewProps } from '../display/view-props.ts'
import { ListField } from '../widgets/buttons/list-field.tsx'
import { Page } from '../widgets/layout/page.tsx'

/** A list to choose from. What the choice leads to stands below it. */
export function MultiOptionSingleSelection(props: ViewProps<MultiOptionSingleSelectionView>) {
  const { strings, selectionsList, children, event } = props
  const { classes } = useStyles()
  const [chosen, choose] = useState('')
  return (
    <Page title={strings.title}>
      <ListField
        className={classes.list}
        label={selectionsList.strings.label}
        value={chosen}
        values={selectionsList.selectValues}
        onPick={value => {
          choose(value)
          event('handleMultiOptionSelection', value)
        }}
      />
      <div className={classes.chosen}>{children}</div>
    </Page>
  )
}

const useStyles = makeStyles({ name: 'MultiOptionSingleSelection' })(({ spacing }) => ({
  list: { marginTop: spacing(3) },
  /** The page of the choice fills what the list leaves. */
  chosen: { position: 'relative', flex: '1 0 320px', '--below-bar': '0px' },
}))
