import { Button } from '@mui/material'
import { useEffect } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { IFrameView } from '#contracts/cards'
import type { ViewProps } from '../display/view-props.ts'
import { useFrameHistory } from '../widgets/home/back-hijacker.ts'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import { useOwnWords } from '../widgets/text/own-words.ts'

/** The page may do what it needs, but not lead the app away. */
const webPage =
  'allow-scripts allow-forms allow-popups allow-popups-to-escape-sandbox allow-same-origin allow-downloads'
/** A page that came as text would otherwise be as good as the app's own. */
const textPage = 'allow-scripts allow-forms allow-popups allow-popups-to-escape-sandbox'
/** Where it stands. In a frame without an address, its scripts and forms would fall under what the app's own page may do. */
const textPageAddress = './text-page.html'

/** Shows a page of the web, with a way on below it. */
export function IFrame({ props, continueButtonCaption, navigateWebview, done }: ViewProps<IFrameView>) {
  const { classes } = useStyles()
  const words = useOwnWords()
  const { srcDoc, title, allow } = props
  const src = isForeignPage(props.src) ? props.src : undefined
  useEffect(() => {
    if (navigateWebview && src) location.assign(src)
  }, [navigateWebview, src])
  useFrameHistory()
  if (navigateWebview) return null
  return (
    <Page
      classes={{ root: classes.container, content: classes.content }}
      // The app bar is away, and not every phone has a back button.
      actions={
        <Button variant="contained" onClick={() => done(undefined)}>
          <Markup html={continueButtonCaption || words.close} />
        </Button>
      }
    >
      <iframe
        className={classes.frame}
        title={title ?? src ?? 'Page'}
        src={src ?? (srcDoc && textPageAddress)}
        onLoad={({ currentTarget }) => {
          if (!src && srcDoc) currentTarget.contentWindow?.postMessage(srcDoc, '*')
        }}
        sandbox={src ? webPage : textPage}
        allow={allow}
      />
    </Page>
  )
}

/** Whether it is a page of the web, and none of the app's own: that would reach everything the app does. */
function isForeignPage(address: string | undefined): boolean {
  try {
    const { origin, protocol } = new URL(address ?? '')
    return /^https?:$/.test(protocol) && origin !== location.origin
  } catch {
    return false
  }
}

const useStyles = makeStyles({ name: 'IFrame' })({
  container: {},
  content: { padding: '0 !important', maskImage: 'none !important' },
  frame: { display: 'block', flex: 1, width: '100%', border: 0, background: '#fff' },
})
