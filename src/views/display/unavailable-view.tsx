import { Button, Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import { useArrival } from '../widgets/layout/use-arrival.ts'
import { useOwnWords } from '../widgets/text/own-words.ts'

/** Takes the place of a view that has no component or could not be drawn, and lets the customer go on. */
export function UnavailableView({ done, retry }: { done(): void; retry?(): void }) {
  const { classes } = useStyles()
  const words = useOwnWords()
  return (
    <div ref={useArrival()} className={classes.container} role="alert">
      <Typography variant="h2">{words.pageFailed}</Typography>
      <Typography>{retry ? words.whyPageFailed : words.missingPage}</Typography>
      {retry && (
        <Button variant="contained" onClick={retry}>
          {words.tryAgain}
        </Button>
      )}
      <Button variant={retry ? 'text' : 'contained'} onClick={() => done()}>
        {words.continueWithout}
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
