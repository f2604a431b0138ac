import { makeStyles } from 'tss-react/mui'
import type { ImageCardView } from '#contracts/trade-in'
import type { ViewProps } from '../display/view-props.ts'
import { Animation } from '../widgets/icons/animation.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'

/** A picture with a few words, as long as the flow shows it. Animations play until then. */
export function ImageCard({ type, url, strings }: ViewProps<ImageCardView>) {
  const { classes } = useStyles()
  return (
    <Page isCentred>
      {type === 'lottie' ? (
        <Animation source={url} className={classes.picture} />
      ) : (
        <img src={url} alt="" className={classes.picture} />
      )}
      <Markup component="h2" variant="h2" html={strings.title} />
    </Page>
  )
}

const useStyles = makeStyles({ name: 'ImageCard' })({ picture: { width: 240, maxWidth: '100%' } })
