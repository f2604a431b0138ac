import { Button, Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'

/** Takes the place of a view that has no component or could not be drawn, and lets the customer go on. */
export function UnavailableView({ done }: { done(): void }) {
  const { classes } = useStyles()
  return (
    <div className={classes.container} role="alert">
      <Typography variant="h2">This page can't be shown</Typography>
      <Typography>Something went wrong on our side. Please check your connection and try again.</Typography>
      <Button variant="contained" onClick={() => done()}>
        Continue
      </Button>
    </div>
  )
}

const useStyles = makeStyles({ name: 'UnavailableView' })(theme => ({
  container: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'flex-start',
    gap: theme.spacing(2),
    padding: theme.spacing(4, 3),
  },
}))
