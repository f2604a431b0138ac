import { makeStyles } from 'tss-react/mui'
import type { PreDiagnosticsView } from '#contracts/diagnostics'
import type { ViewProps } from '../display/view-props.ts'
import { OptionList } from '../widgets/buttons/option-list.tsx'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { lowScreen } from '../widgets/layout/page-width.ts'
import { Markup } from '../widgets/text/markup.tsx'

/** Says what is about to be tested. The first way on is the main one. */
export function PreDiagnostics(view: ViewProps<PreDiagnosticsView>) {
  const { title, title2, subtitle, shortDescription, testPlural, icon, actions, done } = view
  const { classes } = useStyles()
  const options = actions.map((action, position) => ({ ...action, level: position === 0 ? 'primary' : 'alternative' }))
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
        <Markup component="h1" variant="h2" html={title} />
        {title2 && <Markup component="h2" variant="h3" html={title2} />}
        {subtitle && <Markup component="p" variant="body1" html={subtitle} />}
        {shortDescription && <Markup component="p" variant="body1" html={shortDescription} />}
        {testPlural && <Markup component="p" variant="body2" className={classes.count} html={testPlural} />}
      </div>
    </Page>
  )
}

const useStyles = makeStyles({ name: 'PreDiagnostics' })(({ palette, spacing }) => ({
  root: {},
  icon: { fontSize: 72, color: palette.primary.main, [lowScreen]: { display: 'none' } },
  text: { display: 'grid', gap: spacing(1.5), maxWidth: 400 },
  options: { [lowScreen]: { flexDirection: 'row-reverse' } },
  count: { color: palette.text.secondary },
}))
