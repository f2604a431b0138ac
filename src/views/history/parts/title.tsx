/*
 * Renders a title that may hold markup as a second-level heading with the theme's h3 look: the
 * component sets its place in the outline, the variant only its style.
 */
import { Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import { Markup } from '../../widgets/text/markup.tsx'

/** The heading of a report and of its sections. */
export function Title({ title }: { title: string }) {
  const { classes } = useStyles()
  return (
    <Typography component="h2" variant="h3" className={classes.title}>
      <Markup html={title} />
    </Typography>
  )
}

const useStyles = makeStyles({ name: 'Title' })(({ spacing, typography }) => ({
  title: { padding: spacing(1, 0), fontWeight: typography.fontWeightBold, textAlign: 'center' },
}))
