import { LinearProgress } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import { useOwnWords } from '../text/own-words.ts'

interface RoundedProgressBarProps {
  /** From 0 to 100. */
  value: number
  className?: string
}

/** How far a journey has come. */
export function RoundedProgressBar({ value, className }: RoundedProgressBarProps) {
  const { classes, cx } = useStyles()
  return (
    <LinearProgress
      variant="determinate"
      value={value}
      aria-label={useOwnWords().progress}
      className={cx(classes.root, className)}
      classes={{ bar: classes.bar }}
    />
  )
}

const useStyles = makeStyles({ name: 'RoundedProgressBar' })(({ palette }) => ({
  root: { height: 8, borderRadius: 4, backgroundColor: palette.grey[palette.mode === 'light' ? 200 : 700] },
  bar: { borderRadius: 4, backgroundColor: palette.info.main },
}))
