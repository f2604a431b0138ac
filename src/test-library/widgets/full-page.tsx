import { Button } from '@mui/material'
import { type PointerEvent, type ReactNode, useRef } from 'react'
import { makeStyles } from 'tss-react/mui'
import { heardAlone, useAllWords } from '#views/widgets'

interface FullPageProps {
  /** A colour, or anything else that a background can be. It is stretched to the page. */
  background?: string | undefined
  className?: string | undefined
  /** A way out of a test that needs eyes or a finger. It takes no room from fingers: only who can't use one comes across it. */
  onSkip?: (() => void) | false
  children?: ReactNode
}

/** The page of a test, from edge to edge. */
export function FullPage({ background, className, onSkip = false, children }: FullPageProps) {
  const { classes, cx } = useSharedTestStyles()
  const { skip } = useAllWords()
  const way = useRef<HTMLButtonElement>(null)
  const makeRoom = ({ target }: PointerEvent) => {
    if (target !== way.current) way.current?.blur()
  }
  return (
    <main
      // biome-ignore lint/a11y/noNoninteractiveTabindex: keys scroll it where the screen is low
      tabIndex={0}
      className={cx(classes.fullscreenTest, className)}
      style={background ? { background } : undefined}
      onPointerDownCapture={makeRoom}
    >
      {children}
      {onSkip && (
        <Button ref={way} variant="contained" className={classes.wayOut} onClick={onSkip}>
          {skip}
        </Button>
      )}
    </main>
  )
}

export const useSharedTestStyles = makeStyles({ name: 'sharedTestStyles' })({
  fullscreenTest: {
    position: 'fixed',
    inset: 0,
    overflow: 'auto',
    outlineOffset: -3,
    userSelect: 'none',
    WebkitUserSelect: 'none',
    backgroundSize: '100% 100% !important',
    backgroundRepeat: 'no-repeat !important',
  },
  wayOut: {
    position: 'absolute',
    top: 'calc(env(safe-area-inset-top) + 16px)',
    insetInlineStart: 16,
    '&:not(:focus-visible)': { clipPath: heardAlone.clipPath },
  },
  /** A centred column. */
  screenContainer: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    boxSizing: 'border-box',
    width: '100%',
    padding: '75px 25px 15px',
    textAlign: 'center',
  },
  screenContainerNoPadding: { padding: 0 },
})
