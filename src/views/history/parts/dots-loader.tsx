/*
 * Draws three dots that swell and shrink one after another; they are hidden from screen readers,
 * so any spoken notice must come from the surroundings.
 */
import { keyframes } from 'tss-react'
import { makeStyles } from 'tss-react/mui'

/** Something goes on. */
export function DotsLoader() {
  const { classes } = useStyles()
  return (
    <span className={classes.dots} aria-hidden>
      <i />
      <i />
      <i />
    </span>
  )
}

/**
 * At 1.5s a round, a dot peaks after 0.45s and rests from 0.9s on.
 */
const pulse = keyframes({
  '0%, 60%, 100%': { transform: 'scale(0)' },
  '30%': { transform: 'scale(1.4)' },
})

/**
 * The delays shift the peaks by a quarter second each, and "both" keeps a waiting dot at scale 0
 * until its turn. With reduced motion the dots stand still at full size.
 */
const useStyles = makeStyles({ name: 'DotsLoader' })(({ palette }) => ({
  dots: {
    display: 'inline-flex',
    gap: 5,
    padding: 4,
    '& > i': {
      width: 10,
      height: 10,
      borderRadius: '50%',
      background: palette.primary.main,
      animation: `${pulse} 1.5s linear infinite both`,
      '@media (prefers-reduced-motion: reduce)': { animation: 'none' },
    },
    '& > :nth-of-type(2)': { animationDelay: '0.25s' },
    '& > :nth-of-type(3)': { animationDelay: '0.5s' },
  },
}))
