import { type ReactNode, useState } from 'react'
import type { PromptTimeout } from '#contracts/prompts'
import { useTimeout } from '../widgets/use-timeout.ts'

/** The bar begins to fill once the prompt is in sight. */
const fillDelay = 100

/**
 * Chooses the timeout's option when its time is up, counted from the opening of the view. Without the timeout the wait
 * is over for good. Answers what stands in an option's button meanwhile: the bar that shows the time.
 */
export function usePromptTimeout(
  timeout: PromptTimeout | undefined,
  choose: (optionId: string) => void,
  classes: Record<keyof typeof loadingBarRules, string>,
): (optionId: string) => ReactNode {
  const [bar, setBar] = useState<'empty' | 'filling' | undefined>(timeout && 'empty')
  if (bar && !timeout) setBar(undefined)
  const [duration] = useState(timeout?.duration ?? 0)
  useTimeout(() => setBar('filling'), bar && fillDelay)
  useTimeout(() => {
    setBar(undefined)
    if (timeout) choose(timeout.optionId)
  }, bar && duration)
  const seconds = Math.max(duration - fillDelay, 0) / 1000
  return optionId =>
    bar &&
    timeout?.optionId === optionId &&
    !timeout.hideAnimation && (
      <span
        // Keeps it moving for those who want less motion: it tells how much time is left.
        role="progressbar"
        aria-hidden
        className={`${classes.loadingBar} ${bar === 'filling' ? classes.loadingBarAnimated : ''}`}
        style={{ transition: `all ease-in ${seconds}s` }}
      />
    )
}

/** Lies along the bottom of its button. */
export const loadingBarRules = {
  loadingBar: { position: 'absolute', insetInlineStart: 0, bottom: 0, width: 0, height: 5, opacity: 0.6 },
  loadingBarAnimated: { width: '100%' },
} as const
