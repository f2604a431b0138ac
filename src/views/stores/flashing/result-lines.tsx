import { Paper } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { StepResult } from '#contracts/stores'
import { MessageSeverity } from '#shared'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'

/** What holds and what doesn't, a line each. */
export function ResultLines({ results }: { results: readonly StepResult[] }) {
  const { classes, cx } = useStyles()
  if (results.length === 0) return null
  return (
    <Paper component="ul" elevation={0} className={classes.list}>
      {results.map(({ id, icon, title, severity }, place) => (
        <li key={id ?? place} className={classes.line}>
          <Icon
            icon={icon}
            classesIcon={cx(
              classes.icon,
              severity === MessageSeverity.Success && classes.success,
              severity === MessageSeverity.Info && classes.info,
            )}
          />
          <Markup html={title} />
        </li>
      ))}
    </Paper>
  )
}

const useStyles = makeStyles()(({ palette, shape, spacing }) => ({
  list: { margin: 0, padding: spacing(0, 2), borderRadius: shape.borderRadius },
  line: {
    display: 'flex',
    alignItems: 'center',
    gap: spacing(1.5),
    minHeight: 56,
    padding: spacing(1, 0),
    '&:not(:last-child)': { borderBottom: `1px solid ${palette.divider}` },
  },
  icon: { flexShrink: 0, color: palette.error.main },
  success: { color: palette.success.main },
  info: { color: palette.info.main },
}))
