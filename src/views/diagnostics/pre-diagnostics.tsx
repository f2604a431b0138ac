/*
 * Shows a sentence joined from three texts, some explanation and the ways on. It marks one action
 * as the main one, lists the actions through OptionList and hands the chosen one to done.
 */
import { Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { PreDiagnosticsView } from '#contracts/diagnostics'
import type { ViewProps } from '../display/view-props.ts'
import { OptionList } from '../widgets/buttons/option-list.tsx'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { lowScreen } from '../widgets/layout/page-width.ts'
import { Markup } from '../widgets/text/markup.tsx'

/** Says what is about to be tested. The first way on is the main one, unless another is said to be. */
export function PreDiagnostics(view: ViewProps<PreDiagnosticsView>) {
  const { title, title2, subtitle, shortDescription, testPlural, icon, actions, done } = view
  const { classes } = useStyles()
  // With no actions at all this is undefined, which does no harm because the list of options is
  // then empty too.
  const main = actions.find(({ level }) => level === 'primary') ?? actions[0]
  // Compared by identity, so just one entry becomes primary. If two actions both say primary, the
  // first keeps it and the second turns into an alternative. The entries are copies, and the
  // actions of the view stay as they were.
  const options = actions.map(action => ({ ...action, level: action === main ? 'primary' : 'alternative' }))
  return (
    <Page
      isCentred
      classes={{ root: classes.root }}
      actions={
        <OptionList
          options={options}
          isColumn
          classes={{ list: classes.options }}
          onChoose={action => done({ action })}
        />
      }
    >
      {icon && <Icon icon={icon} classesIcon={classes.icon} />}
      <div className={classes.text}>
        <Typography component="h1" variant="h2">
          <Markup html={title} /> <Markup html={testPlural} /> <Markup html={title2} />
        </Typography>
        <Markup component="p" html={subtitle} />
        <Markup component="p" className={classes.description} html={shortDescription} />
      </div>
    </Page>
  )
}

/**
 * On a low screen the icon gives way to the text, and the reversed row puts the first option at
 * its far end.
 */
const useStyles = makeStyles({ name: 'PreDiagnostics' })(({ palette, spacing }) => ({
  root: {},
  icon: { fontSize: 72, color: palette.primary.main, [lowScreen]: { display: 'none' } },
  text: { display: 'grid', gap: spacing(1.5), maxWidth: 400 },
  options: { [lowScreen]: { flexDirection: 'row-reverse' } },
  description: { color: palette.text.secondary },
}))
