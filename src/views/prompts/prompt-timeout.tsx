import { useEffect, useEffectEvent, useState } from 'react'
import type { PromptTimeout } from '#contracts/prompts'

/** The bar begins to fill once the prompt is in sight. */
const fillDelay = 100

/**
 * Chooses the timeout's option when its time is up, counted from the opening of the view. Without the timeout the wait
 * is over for good. Answers how the bar stands that shows the time: nothing, empty or filling.
 */
export function usePromptTimeout(
  timeout: PromptTimeout | undefined,
  choose: (optionId: string) => void,
): 'empty' | 'filling' | undefined {
  const [bar, setBar] = useState<'empty' | 'filling' | undefined>(timeout && 'empty')
  if (bar && !timeout) setBar(undefined)

  const end = useEffectEvent(() => {
    setBar(undefined)
    if (timeout) choose(timeout.optionId)
  })
  const isWaiting = bar !== undefined
  const [duration] = useState(timeout?.duration ?? 0)
  useEffect(() => {
    if (!isWaiting) return
    const filling = setTimeout(() => setBar('filling'), fillDelay)
    const ending = setTimeout(end, duration)
    return () => {
      clearTimeout(filling)
      clearTimeout(ending)
    }
  }, [isWaiting, duration])
  return timeout?.hideAnimation ? undefined : bar
}

interface LoadingBarProps {
  bar: 'empty' | 'filling'
  duration: number
  classes: { loadingBar: string; loadingBarAnimated: string }
}

/** Fills the button of the option that is chosen when the time is up. */
export function LoadingBar({ bar, duration = 0, classes }: LoadingBarProps) {
  const seconds = (duration - fillDelay) / 1000
  return (
    <span
      // Keeps it moving for those who want less motion: it tells how much time is left.
      role="progressbar"
      aria-hidden
      className={`${classes.loadingBar} ${bar === 'filling' ? classes.loadingBarAnimated : ''}`}
      style={{ transition: `all ease-in ${Math.max(seconds, 0)}s` }}
    />
  )
}

/** Lies along the bottom of its button. */
export const loadingBarRules = {
  loadingBar: { position: 'absolute', insetInlineStart: 0, bottom: 0, width: 0, height: 5, opacity: 0.6 },
  loadingBarAnimated: { width: '100%' },
} as const
