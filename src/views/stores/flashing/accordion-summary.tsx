import { Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { AccordionSummaryView, SummarySection } from '#contracts/stores'
import { MessageSeverity, OperationResult } from '#shared'
import type { ViewProps } from '../../display/view-props.ts'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Fold } from '../../widgets/layout/fold.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import { Notice } from './notice.tsx'
import { StepPage } from './step-page.tsx'

/** How the work ended, and all that there is to know about it. */
export function AccordionSummary({ strings, state, sections, actions, done }: ViewProps<AccordionSummaryView>) {
  const hasSucceeded = state === OperationResult.Success
  return (
    <StepPage title={strings.title} actions={actions} onAction={({ id }) => done({ action: id })}>
      <Notice
        notice={
          hasSucceeded
            ? { severity: MessageSeverity.Success, variant: 'outlined', title: strings.alertTitleSuccess }
            : { severity: MessageSeverity.Error, title: strings.alertTitleFail }
        }
      />
      {sections.map(section => (
        <AccordionSummarySection key={section.name} {...section} />
      ))}
    </StepPage>
  )
}

function AccordionSummarySection(section: SummarySection) {
  const { title, description, subtitle, icon, severity = MessageSeverity.Success, alert, deviceInfo } = section
  const { classes, cx } = useStyles()
  return (
    <Fold
      classes={{ root: classes.section, body: classes.body }}
      title={
        <>
          <Icon icon={icon} classesIcon={cx(classes.icon, classes[severity])} />
          <span className={classes.texts}>
            <Typography component="span" variant="h4" className={classes.title}>
              <Markup html={title} />
            </Typography>
            <Markup variant="body1" className={classes.description} html={description} />
          </span>
        </>
      }
    >
      <Markup component="p" className={classes.subtitle} html={subtitle} />
      {deviceInfo ? (
        <div className={classes.device}>
          {deviceInfo.image && (
            <img className={classes.image} src={sized(deviceInfo.image)} alt="" loading="lazy" height="164" />
          )}
          <div className={classes.details}>
            {deviceInfo.details.map(detail => (
              <Markup key={detail} component="p" html={detail} />
            ))}
            <Notice notice={alert && { ...alert, variant: alert.variant ?? 'outlined' }} />
          </div>
        </div>
      ) : (
        <Notice notice={alert && { ...alert, variant: alert.variant ?? 'outlined' }} severity={MessageSeverity.Error} />
      )}
    </Fold>
  )
}

/** The server of pictures makes them as large as they are asked for. A picture in the address itself is as it is. */
function sized(image: string): string {
  return image.startsWith('data:') ? image : `${image}?w=164&h=164&fit=crop&auto=format`
}

const useStyles = makeStyles()(({ breakpoints, palette, spacing }) => ({
  section: {},
  icon: { flexShrink: 0 },
  success: { color: palette.success.main },
  error: { color: palette.error.main },
  warning: { color: palette.warning.main },
  info: { color: palette.info.main },
  texts: {
    display: 'grid',
    flex: 1,
    gridTemplateColumns: '1fr 2fr',
    alignItems: 'baseline',
    gap: spacing(0.5, 2),
    [breakpoints.down(600)]: { gridTemplateColumns: '1fr' },
  },
  title: {},
  description: { color: palette.text.secondary },
  body: { display: 'grid', gap: spacing(2) },
  subtitle: { margin: 0 },
  device: { display: 'flex', flexWrap: 'wrap', gap: spacing(3) },
  image: { maxWidth: 164, objectFit: 'contain' },
  details: { display: 'grid', flex: 1, alignContent: 'start', gap: spacing(1), minWidth: 200, '& p': { margin: 0 } },
}))
