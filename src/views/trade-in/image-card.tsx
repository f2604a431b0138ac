import { CircularProgress } from '@mui/material'
import type { ComponentProps, ComponentType } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { ImageCardView } from '#contracts/trade-in'
import type { ViewProps } from '../display/view-props.ts'
import { Animation } from '../widgets/icons/animation.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import { useOwnWords } from '../widgets/text/own-words.ts'

type ImageCardProps = ViewProps<ImageCardView> & {
  /** Another look's page. */
  Layout?: ComponentType<ComponentProps<typeof Page>>
}

/** A picture with a few words, as long as the flow shows it. An animation says when it is over, or can't be played. */
export function ImageCard({ type, url, strings, Layout = Page, event }: ImageCardProps) {
  const { classes } = useStyles()
  const { loading } = useOwnWords()
  return (
    <Layout isCentred>
      {type === 'lottie' ? (
        <div className={classes.picture}>
          <Animation source={url} loop={false} onDone={() => event('lottieAnimationEnd')} />
          <CircularProgress aria-label={loading} className={classes.loading} />
        </div>
      ) : (
        <img src={url} alt="" className={classes.picture} />
      )}
      <Markup component="h2" variant="h2" html={strings.title} />
    </Layout>
  )
}

const useStyles = makeStyles({ name: 'ImageCard' })({
  picture: { width: 240, maxWidth: '100%' },
  /** Until there is something to see. */
  loading: { 'div:not(:empty) + &': { display: 'none' } },
})
