import { makeStyles } from 'tss-react/mui'

/** The outline of a phone that is tilted a little, in that colour. Everything around it lies in the shade. */
export function OverlayBox({ color }: { color: string }) {
  const { classes } = useStyles()
  return (
    <div className={classes.shade}>
      <div className={classes.outline} style={{ borderColor: color }} />
    </div>
  )
}

const useStyles = makeStyles({ name: 'OverlayBox' })({
  shade: { position: 'absolute', inset: 0, overflow: 'hidden', pointerEvents: 'none' },
  outline: {
    position: 'absolute',
    inset: '4% 15%',
    boxSizing: 'border-box',
    border: '6px solid',
    borderRadius: 20,
    boxShadow: '0 0 0 2000px rgba(0, 0, 0, 0.5)',
    transform: 'perspective(900px) rotateX(-12deg)',
    transition: 'border-color 0.2s',
  },
})
