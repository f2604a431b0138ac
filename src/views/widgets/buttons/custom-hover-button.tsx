import { Button, type ButtonProps } from '@mui/material'
import { makeStyles } from 'tss-react/mui'

/** The kit's button, whose secondary look turns to the theme's strong colour under the pointer. */
export function CustomHoverButton({ className, ...props }: ButtonProps) {
  const { classes, cx } = useStyles()
  return <Button {...props} className={cx(props.color === 'secondary' && classes.secondary, className)} />
}

const useStyles = makeStyles({ name: 'CustomHoverButton' })(({ palette: { primary } }) => ({
  secondary: {
    '&:hover': { background: primary.dark, borderColor: primary.dark, color: primary.contrastText },
  },
}))
