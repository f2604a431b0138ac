/*
 * Shows a titled list of captions with their values, or nothing at all when the list is empty.
 */
import { Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import { Markup } from '../../widgets/text/markup.tsx'

interface DeviceInfoProps {
  /**
   * A caption is also the React key of its row, so no two may be alike.
   */
  details: { caption: string; value: string }[]
  title: string | undefined
}

/** What the app knows of the phone. */
export function DeviceInfo({ details, title }: DeviceInfoProps) {
  const { classes } = useStyles()
  // Leaves out the title along with the list. The hook stays above this line, as hooks must run in
  // every render.
  if (details.length === 0) return null
  return (
    <section>
      <Markup component="h2" variant="h4" className={classes.title} html={title} />
      <dl className={classes.details}>
        {details.map(({ caption, value }) => (
          <div key={caption} className={classes.detail}>
            <Typography component="dt" variant="body2" color="textSecondary">
              {caption}
            </Typography>
            <Typography component="dd" variant="body2">
              {value}
            </Typography>
          </div>
        ))}
      </dl>
    </section>
  )
}

/**
 * Captions get 90px and values the rest. 'anywhere' lets a long value without spaces break instead
 * of widening its column.
 */
const useStyles = makeStyles({ name: 'DeviceInfo' })(({ spacing }) => ({
  title: {},
  details: { margin: spacing(1, 0, 0) },
  detail: {
    display: 'grid',
    gridTemplateColumns: '90px 1fr',
    gap: spacing(1),
    paddingBlock: spacing(0.5),
    overflowWrap: 'anywhere',
  },
}))
