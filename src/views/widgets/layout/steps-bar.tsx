import { Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { HomeStep } from '#contracts/home'
import { Markup } from '../text/markup.tsx'

interface StepsBarProps {
  steps: HomeStep[]
  /** The current step's place among all steps, hidden ones included. */
  stepIndex: number
}

/** The steps of a journey in a row: those that are done, the current one and what is still to come. */
export function StepsBar({ steps, stepIndex }: StepsBarProps) {
  const { classes, cx } = useStyles()
  return (
    <div className={classes.container}>
      <ol className={classes.steps}>
        {steps.map(({ id, caption, description, hidden }, index) => {
          const isCurrent = index === stepIndex
          if (hidden && !isCurrent) return null
          const circle = isCurrent ? classes.currentCircle : index < stepIndex && classes.pastCircle
          return (
            <li key={id} className={classes.step} aria-current={isCurrent ? 'step' : undefined}>
              <span className={cx(classes.circle, circle)} />
              <Typography
                component="span"
                variant="subtitle2"
                className={cx(classes.text, isCurrent && classes.currentText)}
              >
                {caption}
              </Typography>
              <Markup
                html={description}
                variant="subtitle2"
                className={isCurrent ? classes.currentDescription : classes.description}
              />
            </li>
          )
        })}
      </ol>
    </div>
  )
}

const useStyles = makeStyles({ name: 'StepsBar' })(({ palette, spacing, breakpoints }) => ({
  container: { padding: spacing(1.5, 0), background: palette.background.paper, textAlign: 'center' },
  steps: {
    display: 'flex',
    width: 'calc(100% - 30px)',
    maxWidth: 890,
    margin: '0 auto',
    padding: 0,
    listStyle: 'none',
  },
  step: {
    position: 'relative',
    flex: 1,
    minWidth: 0,
    paddingInline: spacing(0.5),
    '&::before': {
      content: "''",
      position: 'absolute',
      top: 9,
      insetInline: 0,
      height: 2,
      background: palette.divider,
    },
    '&:first-of-type::before': { insetInlineStart: '50%' },
    '&:last-of-type::before': { insetInlineEnd: '50%' },
    [breakpoints.down('sm')]: { '&::before': { top: 7 } },
  },
  circle: {
    position: 'relative',
    display: 'block',
    width: 20,
    height: 20,
    margin: '0 auto',
    border: `2px solid ${palette.grey[400]}`,
    borderRadius: '50%',
    background: palette.background.paper,
    [breakpoints.down('sm')]: { width: 15, height: 15 },
  },
  pastCircle: { background: palette.grey[400] },
  currentCircle: { borderColor: palette.primary.main, background: palette.primary.main },
  text: {
    display: 'block',
    marginTop: spacing(0.5),
    overflow: 'hidden',
    color: palette.text.secondary,
    textOverflow: 'ellipsis',
    whiteSpace: 'nowrap',
  },
  currentText: { color: palette.text.primary, fontWeight: 700 },
  description: { display: 'none' },
  currentDescription: { color: palette.text.secondary },
}))
