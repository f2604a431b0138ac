/*
 * Lists values with an icon, a label and the value itself, and lets severity colour a whole line.
 */
import { makeStyles } from 'tss-react/mui'
import type { HealthValue } from '#contracts/health'
import { Icon } from '../../widgets/icons/icon.tsx'
import { pickSeverityStyle } from '../../widgets/icons/severity-style.ts'
import { Markup } from '../../widgets/text/markup.tsx'

/** Values of the phone, a line each. Those in trouble stand out. */
export function GaugeValueList({ valueList }: { valueList: HealthValue[] }) {
  const { classes, cx } = useStyles()
  // Of the three severity classes this sheet defines only `error`. The keys after the spread stand
  // in for the other two, so lines of lesser severity keep the usual text colour.
  return (
    <ul className={classes.values}>
      {valueList.map(({ id, icon, label, value, severity }) => (
        <li
          key={id}
          className={cx(classes.value, pickSeverityStyle(severity, { ...classes, success: '', warning: '' }))}
        >
          <Icon icon={icon} materialProps={{ fontSize: 'small' }} />
          <Markup html={label} /> <strong>{value}</strong>
        </li>
      ))}
    </ul>
  )
}

/**
 * Colour is inherited, so `error` on the list item reaches both label and value.
 */
const useStyles = makeStyles({ name: 'GaugeValueList' })(({ palette, spacing }) => ({
  values: { display: 'grid', gap: spacing(1.5), margin: 0, padding: 0, listStyle: 'none' },
  value: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: spacing(0.5, 1) },
  error: { color: palette.error.main },
}))
