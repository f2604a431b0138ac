import { Checkbox, type CheckboxProps, type Palette } from '@mui/material'
import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'

interface CustomCheckboxProps extends Omit<CheckboxProps, 'classes' | 'hidden'> {
  classes?: { root?: string }
  customColor?: string
  /** Leaves the checkbox out but keeps an element in its place. */
  hidden?: boolean
  /** The colours of the marks, where they aren't the theme's own. */
  palette?: Palette
}

/** The kit's checkbox with large, rounded marks. */
export function CustomCheckbox({ classes: given, customColor, hidden, palette, ...checkbox }: CustomCheckboxProps) {
  const { classes, theme } = useStyles(undefined, { props: { classes: given } })
  if (hidden) return <span />
  const { action, primary } = palette ?? theme.palette
  const color = checkbox.disabled ? action.disabled : (customColor ?? primary.main)
  return (
    <Checkbox
      indeterminateIcon={<Mark color={color} inner={<rect x="8" y="8" width="11" height="11" rx="2" fill={color} />} />}
      checkedIcon={<Mark color={color} fill={color} inner={<path {...tick} stroke={primary.contrastText} />} />}
      icon={<Mark color={color} />}
      {...checkbox}
      className={classes.root}
    />
  )
}

const tick = { d: 'm8 14 4 4 7.5-9', fill: 'none', strokeWidth: 2.5, strokeLinecap: 'round' } as const

/** A rounded square with what stands in it. */
function Mark({ color, fill = 'none', inner }: { color: string; fill?: string; inner?: ReactNode }) {
  return (
    <svg width="27" height="27" viewBox="0 0 27 27" aria-hidden="true">
      <rect x="3.5" y="3.5" width="20" height="20" rx="5" fill={fill} stroke={color} strokeWidth="2" />
      {inner}
    </svg>
  )
}

const useStyles = makeStyles({ name: 'customCheckbox' })({ root: { paddingInline: 9 } })
