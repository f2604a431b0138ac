import { useTheme } from '@mui/material/styles'
import { createMakeStyles } from 'tss-react'

/** What the build takes for 'tss-react/mui', which would bring the library's other ways to write styles along. */
export const { makeStyles } = createMakeStyles({ useTheme })
