import { useMediaQuery } from '@mui/material'
import { useEffect, useEffectEvent, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { heardAlone } from '../widgets/text/heard-alone.ts'

interface RevealedTextProps {
  text: string
  isWhole: boolean
  /** For each word, in milliseconds. */
  delay?: number | undefined
  /** Hears when about a line more can be read. */
  onLine(): void
  onEnd(): void
}

/** A text that comes word by word. Whoever listens to it, or wants nothing to move, gets it all at once. */
export function RevealedText({ text, isWhole, delay = 100, onLine, onEnd }: RevealedTextProps) {
  const { classes } = useStyles()
  const words = text.split(' ')
  const [count, setCount] = useState(0)
  const isStill = useMediaQuery('(prefers-reduced-motion: reduce)', { noSsr: true })
  const isOver = isStill || count >= words.length
  const tellEnd = useEffectEvent(onEnd)
  const showNext = useEffectEvent(() => {
    setCount(count + 1)
    if (count % 5 === 0) onLine()
  })
  useEffect(() => {
    if (isWhole) return
    if (isOver) return tellEnd()
    const timer = setTimeout(showNext, delay, count)
    return () => clearTimeout(timer)
  }, [isWhole, isOver, count, delay])
  if (isWhole) return <div>{text}</div>
  return (
    <div>
      <span aria-hidden>{words.slice(0, count).join(' ')}</span>
      <span className={classes.heard}>{text}</span>
    </div>
  )
}

const useStyles = makeStyles()({ heard: heardAlone })
