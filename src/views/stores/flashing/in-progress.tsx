import { LinearProgress, Typography } from '@mui/material'
import { useEffect, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { InProgressView } from '#contracts/stores'
import { MessageSeverity } from '#shared'
import type { ViewProps } from '../../display/view-props.ts'
import { Markup } from '../../widgets/text/markup.tsx'
import { Notice } from './notice.tsx'
import { StepPage } from './step-page.tsx'

/** How far the work on the phone is. */
export function InProgress(props: ViewProps<InProgressView>) {
  const { strings, progress = 0, buffer = 0, dummyProgressBar, alerts = [], actions, event, done } = props
  const { classes } = useStyles()
  const dummy = useDummyProgress(dummyProgressBar)
  const shown = dummyProgressBar?.useDummyProgressBar ? dummy : { value: progress, buffer }
  const value = Math.min(Math.max(shown.value, 0), 100)
  const first = (severity: MessageSeverity) => alerts.find(alert => alert.severity === severity)
  return (
    <StepPage
      title={strings.title}
      actions={actions}
      onAction={({ id, doneOnClick }) => {
        event('action', { actionId: id })
        if (doneOnClick) done()
      }}
    >
      <Notice notice={withVariant(first(MessageSeverity.Info), 'outlined')} />
      <div className={classes.progress}>
        <Typography component="span" variant="h1" aria-hidden>
          {Math.round(value)} %
        </Typography>
        <Markup className={classes.timeLeft} html={strings.timeLeft} />
      </div>
      <LinearProgress
        variant="buffer"
        value={value}
        valueBuffer={Math.min(Math.max(shown.buffer, value), 100)}
        aria-label={strings.title}
        className={classes.bar}
      />
      <Notice notice={withVariant(first(MessageSeverity.Warning), 'standard')} />
    </StepPage>
  )
}

function withVariant(
  notice: NonNullable<InProgressView['input']['alerts']>[number] | undefined,
  variant: 'outlined' | 'standard',
) {
  return notice && { ...notice, variant }
}

/** Moves on by itself, a percent at a time, and stays at its most. */
function useDummyProgress(dummy: InProgressView['input']['dummyProgressBar']) {
  const { duration = 0, maxPercent = 0, startTimestamp } = dummy ?? {}
  const period = maxPercent > 0 ? duration / maxPercent : 0
  const [value, setValue] = useState(() => (startTimestamp && period ? (Date.now() - startTimestamp) / period : 0))
  const [buffer, setBuffer] = useState(0)
  useEffect(() => {
    if (!period) return undefined
    const timer = setTimeout(() => {
      if (value < maxPercent) setBuffer(value + Math.random() * 5)
      setValue(value < maxPercent ? value + 1 : maxPercent)
    }, period)
    return () => clearTimeout(timer)
  }, [value, period, maxPercent])
  return { value, buffer }
}

const useStyles = makeStyles({ name: 'InProgress' })(({ palette, spacing }) => ({
  progress: {
    display: 'flex',
    flexWrap: 'wrap',
    alignItems: 'baseline',
    justifyContent: 'space-between',
    gap: spacing(0, 2),
    marginTop: spacing(2),
    fontVariantNumeric: 'tabular-nums',
  },
  timeLeft: { color: palette.text.secondary },
  bar: {
    height: 12,
    borderRadius: 6,
    background: palette.divider,
    '& .MuiLinearProgress-dashed': { display: 'none' },
  },
}))
