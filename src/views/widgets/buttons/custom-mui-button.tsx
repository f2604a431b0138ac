import { Button, type ButtonProps } from '@mui/material'
import { makeStyles } from 'tss-react/mui'

/** The kit's button in the theme's own shape; as a text it is underlined. */
export function CustomMuiButton({ className, ...props }: ButtonProps) {
  const { classes, cx } = useStyles()
  return <Button {...props} className={cx(classes.root, classes[props.variant ?? 'text'], className)} />
}

const useStyles = makeStyles({ name: 'CustomMuiButton' })(({ shape, typography }) => ({
  root: { minHeight: 44, borderRadius: shape.borderRadius, textTransform: 'none' },
  contained: { padding: '12px 20px 11px' },
  outlined: { padding: '11px 20px 10px' },
  text: { fontSize: typography.body1.fontSize, textDecoration: 'underline' },
}))
