import { Typography } from '@mui/material'
import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { DiagnosticsTest } from '#contracts/diagnostics'
import { Markup } from '../../widgets/text/markup.tsx'

interface TestRowProps {
  test: DiagnosticsTest
  /** A box to tick. The whole row is its label. */
  start?: ReactNode
  /** Says whether the phone or the customer does the work. */
  badge?: ReactNode
  /** How long the test takes, with "xx" for the number. */
  timeCaption?: string | undefined
  /** Leaves out all but the title and the result. */
  isBrief?: boolean | undefined
  /** The result, at the end of the row. */
  children?: ReactNode
}

/** A test in a list: what it is about and how long it takes. */
export function TestRow({ test, start, badge, timeCaption, isBrief, children }: TestRowProps) {
  const { classes } = useStyles()
  const Texts = start ? 'label' : 'div'
  return (
    <li className={classes.row}>
      <Texts className={classes.label}>
        {start}
        <span className={classes.texts}>
          <span className={classes.heading}>
            <Typography component="span" id={testTitleId(test)} className={classes.title}>
              <Markup html={test.title} />
            </Typography>
            {!isBrief && (
              <Typography component="span" variant="body2" className={classes.time}>
                {badge}
                {timeText(test.estimatedTime, timeCaption)}
              </Typography>
            )}
          </span>
          {!isBrief && <Markup html={test.description} variant="body2" className={classes.description} />}
        </span>
      </Texts>
      {children && <div className={classes.status}>{children}</div>}
    </li>
  )
}

/** By which a box to tick is named after its test. */
export function testTitleId({ id }: DiagnosticsTest): string {
  return `test-title-${id}`
}

/** "about 5 sec", and from a minute on "about 2 min". A caption without this unit has its own for seconds. */
function timeText(seconds = 0, caption = 'about xx sec'): string {
  const unit = /(?<!\p{L})sec(?!\p{L})/u
  const isLong = seconds >= 60 && unit.test(caption)
  const amount = isLong ? Math.floor(seconds / 60) : Math.max(seconds, 0)
  return caption.replace('xx', () => String(amount)).replace(unit, isLong ? 'min' : 'sec')
}

const useStyles = makeStyles({ name: 'TestLayout' })(({ breakpoints, palette, spacing }) => ({
  row: {
    display: 'flex',
    alignItems: 'center',
    gap: spacing(1, 2),
    paddingBlock: spacing(1),
    '&:not(:last-child)': { borderBottom: `1px solid ${palette.divider}` },
    [breakpoints.down(993)]: { flexWrap: 'wrap' },
  },
  label: { display: 'flex', flex: '1 1 200px', alignItems: 'flex-start', gap: spacing(0.5), minWidth: 0 },
  texts: { display: 'grid', flex: 1, gap: spacing(0.25), minWidth: 0, paddingBlock: spacing(1) },
  heading: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: spacing(0, 1.5) },
  title: { fontWeight: 600 },
  time: { display: 'inline-flex', alignItems: 'center', gap: spacing(0.75), color: palette.text.secondary },
  description: { color: palette.text.secondary },
  status: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: spacing(1, 2), marginInlineStart: 'auto' },
}))
