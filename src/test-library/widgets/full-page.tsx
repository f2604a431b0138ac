import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'

interface FullPageProps {
  /** A colour, or anything else that a background can be. It is stretched to the page. */
  background?: string | undefined
  className?: string | undefined
  children?: ReactNode
}

/** The page of a test, from edge to edge. */
export function FullPage({ background, className, children }: FullPageProps) {
  const { classes, cx } = useSharedTestStyles()
  return (
    <main
      // biome-ignore lint/a11y/noNoninteractiveTabindex: keys scroll it where the screen is low
      tabIndex={0}
      className={cx(classes.fullscreenTest, className)}
      style={background ? { background } : undefined}
    >
      {children}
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
