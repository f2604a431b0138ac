import { Button, Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'

/** Takes the place of a view that has no component or could not be drawn, and lets the customer go on. */
export function UnavailableView({ done, retry }: { done(): void; retry?(): void }) {
  const { classes } = useStyles()
  return (
    <div className={classes.container} role="alert">
      <Typography variant="h2">This page can't be shown</Typography>
      <Typography>
        {retry ? 'Please check your connection and try again.' : 'It is not part of this version of the app.'}
      </Typography>
      {retry && (
        <Button variant="contained" onClick={retry}>
          Try again
        </Button>
      )}
      <Button variant={retry ? 'text' : 'contained'} onClick={() => done()}>
        Continue without it
      </Button>
    </div>
  )
}

const useStyles = makeStyles({ name: 'UnavailableView' })(({ spacing }) => ({
  container: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'flex-start',
    gap: spacing(2),
    maxWidth: 560,
    margin: '0 auto',
    padding: spacing(6, 3),
  },
}))
