/*
 * Shows a heading, a status line and, while the transfer runs, a moving bar. It keeps no state and
 * never calls done: what it shows changes only with new input.
 */
import { LinearProgress } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { TransferProgressView } from '#contracts/transfer'
import { TransferProgressState } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { Markup } from '../widgets/text/markup.tsx'

/** How far a transfer of content is. */
export function TransferProgress({ state, strings = {} }: ViewProps<TransferProgressView>) {
  const { classes } = useStyles()
  // The status role lets a screen reader read out a new status without moving the focus. The bar
  // gets no value, so it shows activity and not a share done.
  return (
    <div className={classes.wrapper}>
      <Markup component="h1" className={classes.connectionMessage} html={strings.connectionMessage} />
      <div role="status">
        <Markup component="p" className={classes.connectionStatus} html={strings.connectionStatus} />
      </div>
      {state === TransferProgressState.InProgress && <LinearProgress aria-label={strings.connectionMessage} />}
    </div>
  )
}

/**
 * The width includes the padding: otherwise a 400px wide parent would get a 450px wide child.
 */
const useStyles = makeStyles({ name: 'TransferProgress' })(({ palette }) => ({
  wrapper: {
    display: 'flex',
    flexDirection: 'column',
    boxSizing: 'border-box',
    width: '100%',
    minHeight: '80%',
    padding: '44px 25px 0',
    background: palette.background.default,
  },
  connectionMessage: { margin: 0, fontSize: 36, lineHeight: 1.2 },
  connectionStatus: { margin: '30px 0', fontSize: 24, textAlign: 'center' },
}))
