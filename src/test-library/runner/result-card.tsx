/*
 * Draws a picture and a caption in the middle of a page, or as a sheet at its lower edge with
 * slideupMode. It has neither timer nor state: whoever shows it also takes it away. The status
 * role lets screen readers announce the caption without moving the focus.
 */
import { makeStyles } from 'tss-react/mui'
import { Markup } from '#views/widgets'
import { FullPage } from '../widgets/full-page.tsx'
import { Image } from '../widgets/image.tsx'

interface ResultCardProps {
  caption?: string
  imageSrc?: string
  slideupMode?: boolean | undefined
}

/** Tells the result for a while, before the run goes on. */
export function ResultCard({ caption, imageSrc, slideupMode = false }: ResultCardProps) {
  const { classes, cx } = useStyles()
  return (
    <FullPage className={cx(classes.page, slideupMode && classes.sheetPage)}>
      <div role="status" className={cx(classes.card, slideupMode && classes.slideup)}>
        <Image src={imageSrc} className={classes.image} />
        <Markup component="p" variant="h3" className={classes.message} html={caption} />
      </div>
    </FullPage>
  )
}

/**
 * The sheet's classes are added to the basic ones, and the later class wins: alignItems "end" of
 * sheetPage replaces "center" of page. Order in the calls of cx therefore matters.
 */
const useStyles = makeStyles({ name: 'fullscreenTestResult' })(({ palette, spacing }) => ({
  page: { display: 'grid', alignItems: 'center', justifyItems: 'center' },
  sheetPage: { alignItems: 'end' },
  card: {
    display: 'grid',
    justifyItems: 'center',
    alignContent: 'center',
    gap: spacing(3),
    boxSizing: 'border-box',
    minHeight: 300,
    padding: spacing(3),
  },
  slideup: {
    width: '100%',
    borderRadius: '15px 15px 0 0',
    background: palette.background.paper,
    boxShadow: '0 -4px 24px rgb(0 0 0 / 0.15)',
  },
  image: { maxWidth: 260, maxHeight: 300 },
  message: { margin: 0, textAlign: 'center', color: palette.success.main },
}))
