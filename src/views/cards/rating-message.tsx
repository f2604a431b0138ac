/*
 * Draws a row of star buttons and keeps the last one pressed in local state. A press stores its
 * number, which fills the row up to it, and hands the same number to `onRating`. A later press
 * replaces the earlier one and is told again, so the caller must cope with several ratings.
 */
import { IconButton } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { MaterialIcon } from '../widgets/icons/material-icon.tsx'

interface RatingMessageProps {
  title: string
  subtitle: string
  onRating(stars: number): void
}

const stars = [1, 2, 3, 4, 5]

/** Asks for one to five stars. */
export function RatingMessage({ title, subtitle, onRating }: RatingMessageProps) {
  const { classes } = useStyles()
  // 0 matches no star, so the row starts empty.
  const [given, setGiven] = useState(0)
  return (
    <section className={classes.container}>
      <h3 className={classes.title}>{title}</h3>
      <p className={classes.subtitle}>{subtitle}</p>
      {stars.map(star => (
        <IconButton
          key={star}
          color={star <= given ? 'primary' : 'default'}
          aria-label={`${star}/${stars.length}`}
          aria-pressed={star === given}
          onClick={() => {
            // After a press on 3, stars 1 to 3 are filled, but only the third is marked as pressed
            // for screen readers.
            setGiven(star)
            onRating(star)
          }}
        >
          <MaterialIcon icon={star <= given ? 'star' : 'star_border'} fontSize="large" />
        </IconButton>
      ))}
    </section>
  )
}

const useStyles = makeStyles({ name: 'RatingMessage' })(({ palette, shape, spacing }) => ({
  container: {
    padding: spacing(3, 2),
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
    textAlign: 'center',
  },
  title: { margin: 0, fontSize: '1.0625rem' },
  subtitle: { margin: spacing(0.5, 0, 1), color: palette.text.secondary },
}))
