import { type MouseEvent, type ReactNode, useRef } from 'react'
import { makeStyles } from 'tss-react/mui'

/** How much further the row moves than the mouse. */
const pace = 3

/** A row that scrolls sideways, and follows a mouse that drags it. */
export function ScrollDrag({ children }: { children: ReactNode }) {
  const { classes } = useStyles()
  const drag = useRef<{ x: number; scroll: number } | undefined>(undefined)
  const begin = ({ clientX: x, currentTarget }: MouseEvent) => {
    drag.current = { x, scroll: currentTarget.scrollLeft }
  }
  const move = (event: MouseEvent) => {
    if (!drag.current) return
    event.preventDefault()
    event.currentTarget.scrollLeft = drag.current.scroll - pace * (event.clientX - drag.current.x)
  }
  const end = () => {
    drag.current = undefined
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: fingers and keys scroll it without these
    <div className={classes.row} onMouseDown={begin} onMouseMove={move} onMouseUp={end} onMouseLeave={end}>
      {children}
    </div>
  )
}

const useStyles = makeStyles({ name: 'ScrollDrag' })(({ spacing }) => ({
  row: {
    display: 'flex',
    gap: spacing(1.5),
    overflowX: 'auto',
    padding: spacing(0.5, 2),
    scrollbarWidth: 'none',
    maskImage: 'linear-gradient(to right, transparent, #000 20px calc(100% - 20px), transparent)',
  },
}))
