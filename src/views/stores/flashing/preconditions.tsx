import { Link } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { PreconditionsView } from '#contracts/stores'
import type { ViewProps } from '../../display/view-props.ts'
import { Markup } from '../../widgets/text/markup.tsx'
import { Notice } from './notice.tsx'
import { ResultLines } from './result-lines.tsx'
import { StepPage } from './step-page.tsx'

/** What must hold before the work begins. */
export function Preconditions(props: ViewProps<PreconditionsView>) {
  const { strings, resultList = [], alerts = [], actions, event, done } = props
  const { classes } = useStyles()
  return (
    <StepPage title={strings.title} actions={actions} onAction={({ id }) => done({ action: id })}>
      {strings.subTitle && (
        <p className={classes.subTitle}>
          <Markup html={strings.subTitle} />
          {strings.back && (
            <Link component="button" type="button" className={classes.back} onClick={() => event('back', {})}>
              <Markup html={strings.back} />
            </Link>
          )}
        </p>
      )}
      <ResultLines results={resultList} />
      {alerts.map((alert, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a notice is its place
        <Notice key={place} notice={alert} />
      ))}
    </StepPage>
  )
}

const useStyles = makeStyles({ name: 'Preconditions' })(({ spacing }) => ({
  subTitle: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: spacing(0, 2), margin: 0 },
  back: { minHeight: 44, font: 'inherit', fontWeight: 700 },
}))
