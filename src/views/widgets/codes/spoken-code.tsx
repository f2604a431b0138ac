import { makeStyles } from 'tss-react/mui'

/** A code to read out, in groups of three. One that comes with hyphens stays as it is. */
export function SpokenCode({ code, className }: { code: string; className?: string | undefined }) {
  const { classes, cx } = useStyles()
  const groups = code.includes('-') ? code : (code.match(/.{1,3}/g) ?? []).join('-')
  return <p className={cx(classes.code, className)}>{groups}</p>
}

const useStyles = makeStyles()(({ palette, typography }) => ({
  code: {
    margin: 0,
    color: palette.primary.main,
    fontSize: 'min(2.5rem, 10vw)',
    fontWeight: typography.fontWeightBold,
    fontVariantNumeric: 'tabular-nums',
    letterSpacing: '0.06em',
    whiteSpace: 'nowrap',
  },
}))
