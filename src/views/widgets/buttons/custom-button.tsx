import { Button, type ButtonProps } from '@mui/material'
import { makeStyles } from 'tss-react/mui'

/** The kit's button as forms and sheets draw it: filled with a soft shadow, or as an underlined text. */
export function CustomButton({ className, ...props }: ButtonProps) {
  const { classes, cx } = useStyles()
  const look = props.variant === 'contained' ? classes.contained : classes.text
  return <Button {...props} className={cx(classes.root, props.variant !== 'outlined' && look, className)} />
}

const shadow = '0 6px 12px 0 rgb(0 0 0 / 0.15)'

const useStyles = makeStyles({ name: 'CustomButton' })({
  root: { borderRadius: 8 },
  contained: { minWidth: 105, boxShadow: shadow, '&:hover': { boxShadow: shadow } },
  text: { textDecoration: 'underline', '&:hover': { textDecoration: 'underline' } },
})
