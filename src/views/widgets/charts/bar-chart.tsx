import { makeStyles } from 'tss-react/mui'
import { Icon } from '../icons/icon.tsx'
import { type ChartRecord, describeChart, valuesOf } from './chart-record.ts'

/** A bar for the share of each value, `height` pixels for the whole. */
export function BarChart({ chart: { data, options }, height }: { chart: ChartRecord; height: number }) {
  const { classes } = useStyles()
  const values = valuesOf(data)
  const whole = values.reduce((sum, value) => sum + value, 0) || 1
  return (
    <div className={classes.root}>
      <div className={classes.bars} style={{ height: height + 26 }} role="img" aria-label={describeChart(data)}>
        {values.map((value, index) => {
          const share = Math.round((value / whole) * 100)
          return (
            // biome-ignore lint/suspicious/noArrayIndexKey: values have no names of their own
            <div key={index} className={classes.column}>
              <span className={classes.label}>{share}%</span>
              <div className={classes.bar} style={{ height: Math.round((share / 100) * height) }} />
            </div>
          )
        })}
      </div>
      {options?.icon && (
        <div className={classes.icons}>
          {options.icon.map((icon, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: as above
            <Icon key={index} icon={icon} materialProps={{ fontSize: 'inherit' }} />
          ))}
        </div>
      )}
    </div>
  )
}

const useStyles = makeStyles({ name: 'BarChart' })(({ palette }) => ({
  root: { width: '100%', maxWidth: 442, margin: '0 auto' },
  bars: {
    display: 'flex',
    justifyContent: 'space-between',
    alignItems: 'flex-end',
    borderBottom: `2px solid ${palette.divider}`,
  },
  /** Labels are wider than their bars, and those at the ends stay within the row. */
  column: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    width: 10,
    '&:first-of-type': { alignItems: 'flex-start' },
    '&:last-of-type': { alignItems: 'flex-end' },
  },
  label: { fontSize: 12, lineHeight: '22px', whiteSpace: 'nowrap' },
  bar: {
    width: 10,
    borderRadius: '5px 5px 0 0',
    background: `linear-gradient(${palette.primary.light}, ${palette.primary.main})`,
  },
  icons: {
    display: 'flex',
    justifyContent: 'space-between',
    marginTop: 4,
    fontSize: 14,
    '& img': { height: 14 },
  },
}))
