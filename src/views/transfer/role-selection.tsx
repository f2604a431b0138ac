/*
 * Asks which of two roles the device plays and ends the view at the first press, with no separate
 * step to confirm. The flow describes both cards; this component only ties the first to the source
 * role and the second to the target role.
 */
import { Divider } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { RoleSelectionView } from '#contracts/transfer'
import { TransferRole } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import { ChoiceCard } from './choice-card.tsx'

/** Is this the old phone or the new one? */
export function RoleSelection({ strings, source, target, done }: ViewProps<RoleSelectionView>) {
  const { classes } = useStyles()
  // onPress stands after the spread, so nothing in the flow's card data can replace it.
  return (
    <Page title={strings.title} classes={{ root: classes.container }}>
      <div className={classes.roles}>
        <ChoiceCard {...source} onPress={() => done({ selectedRole: TransferRole.Source })} />
        <Divider>
          <Markup variant="body2" className={classes.or} html={strings.orCaption} />
        </Divider>
        <ChoiceCard {...target} onPress={() => done({ selectedRole: TransferRole.Target })} />
      </div>
    </Page>
  )
}

const useStyles = makeStyles({ name: 'RoleSelection' })(({ palette, spacing }) => ({
  container: {},
  roles: { display: 'grid', gap: spacing(2), marginTop: spacing(3) },
  or: { color: palette.text.secondary },
}))
