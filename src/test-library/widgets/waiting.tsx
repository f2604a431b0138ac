import { CircularProgress, type CircularProgressProps } from '@mui/material'
import { useOwnWords } from '#views/widgets'

/** Shows that something is on its way. */
export function Waiting(props: CircularProgressProps) {
  return <CircularProgress aria-label={useOwnWords().loading} {...props} />
}
