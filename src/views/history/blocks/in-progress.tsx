import { alpha, LinearProgress, Typography } from '@mui/material'
import { useEffect, useRef } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { TransferRealtimeUpdate } from '#contracts/history'
import { localNumbers } from '#shared'
import { Markup } from '../../widgets/text/markup.tsx'
import type { TimelineBlockProps } from '../model/block-props.ts'

type InProgressProps = Omit<NonNullable<TransferRealtimeUpdate['inProgress']>, 'hideCancelButton'> &
  Pick<TimelineBlockProps, 'event'>

/** How far a running transfer has come. It tells each time it comes into sight. */
export function InProgress(props: InProgressProps) {
  const { title, timeIndication, progress, sizeProgress, transferSpeed, transferUnits, currentFile, event } = props
  const { classes } = useStyles()
  const card = useRef<HTMLDivElement>(null)
  const tell = useRef(event)
  tell.current = event
  useEffect(() => {
    const observer = new IntersectionObserver(([entry]) => {
      if (entry?.isIntersecting) tell.current('realtimeUpdateVisible', true)
    })
    if (card.current) observer.observe(card.current)
    return () => observer.disconnect()
  }, [])
  return (
    <div ref={card} className={classes.root}>
      <Typography component="h2" variant="h2">
        {title}
      </Typography>
      {timeIndication && (
        <Typography component="p" variant="h4">
          {timeIndication}
        </Typography>
      )}
      <LinearProgress
        variant="determinate"
        value={Math.min(Math.max(progress, 0), 100)}
        aria-label={title}
        className={classes.bar}
      />
      <div className={classes.box}>
        <div className={classes.speed}>
          <Typography component="span" variant="h2" color="primary">
            {localNumbers((Math.round(transferSpeed * 10) / 10).toFixed(1))}
          </Typography>
          <span>{transferUnits}</span>
        </div>
        <div className={classes.size}>
          <Markup html={sizeProgress} />
          <span className={classes.file}>{currentFile}</span>
        </div>
      </div>
    </div>
  )
}

const useStyles = makeStyles({ name: 'InProgress' })(({ palette, shape, spacing }) => ({
  root: { display: 'grid', gap: spacing(2), padding: spacing(2, 0) },
  bar: { height: 8, borderRadius: 4 },
  box: {
    display: 'flex',
    padding: spacing(2),
    borderRadius: shape.borderRadius,
    background: alpha(palette.primary.main, 0.08),
  },
  speed: {
    display: 'grid',
    justifyItems: 'center',
    paddingInlineEnd: spacing(2),
    borderInlineEnd: `1px solid ${palette.divider}`,
  },
  size: { display: 'grid', alignContent: 'center', minWidth: 0, paddingInlineStart: spacing(2) },
  file: { overflow: 'hidden', color: palette.text.secondary, textOverflow: 'ellipsis', whiteSpace: 'nowrap' },
}))
