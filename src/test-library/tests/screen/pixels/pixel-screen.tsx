/*
 * Draws the search and the closing question that both dead pixel tests share. `PixelScreen` lays
 * hint, planted pixels and marks on one surface, which also takes the finger handlers from
 * `usePixelSearch`; the caller's messages follow as children outside it. `OnlyQuestion` serves
 * `forceRetry`, where a single snackbar tells the outcome and offers one button. Neither keeps
 * state of its own, so what they show follows from `search` and `params`.
 */
import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import { centredAt, FullPage, TestSnackbar, type TestSnackbarProps } from '../../../widgets/index.ts'
import { ringRadius } from './pixel-marks.ts'
import type { PixelParams } from './pixel-params.ts'
import type { usePixelSearch } from './use-pixel-search.ts'

interface PixelScreenProps {
  params: PixelParams & TestSnackbarProps['testParams']
  search: ReturnType<typeof usePixelSearch>
  /**
   * False hides nothing but the skip: callers pass it once skipping no longer applies or is
   * offered elsewhere.
   */
  onSkip?: (() => void) | false
  children: ReactNode
}

/** One colour from edge to edge, with what is planted on it and what the customer has marked. */
export function PixelScreen({ params, search, onSkip = false, children }: PixelScreenProps) {
  const { classes } = useStyles()
  const { hint } = search
  const ring = { borderColor: params.detectedPixelMarkerColor }
  // Coordinates serve as keys for the marks: `tapAt` takes back a mark that is tapped again
  // instead of adding a second one at its place. Without a colour to draw from, `search.color` is
  // undefined and the pixel gets no background.
  return (
    <FullPage background={params.backgroundColor} onSkip={onSkip}>
      <div {...search.surface} className={classes.surface}>
        {hint && <span className={classes.hint} style={{ ...ring, ...centredAt(hint.x, hint.y) }} />}
        {search.planted.map(({ x, y }) => (
          <span
            key={`${x} ${y}`}
            className={classes.pixel}
            style={{ left: x, top: y, ...(search.color && { background: search.color }) }}
          />
        ))}
        {search.marks.map(({ x, y }) => (
          <span key={`${x} ${y}`} className={classes.ring} style={{ ...ring, ...centredAt(x, y) }} />
        ))}
      </div>
      {children}
    </FullPage>
  )
}

/** How the search went, and what the customer can do about it, where one question has to do. */
export function OnlyQuestion({ params, search }: Pick<PixelScreenProps, 'params' | 'search'>) {
  const { testCantConcludeResult, testFailed, testPassed, retryTest, userDoneButton } = params.strings
  const button = { type: 'normal', variant: 'contained', colorVariant: 'primary' } as const
  // `decide` reports at once under `forceRetry`, so no result bar follows this question. While
  // `mustRetry` holds, the retry button takes the place of the done button, and the customer can't
  // settle for missed pixels here.
  return (
    <TestSnackbar
      open={params.forceRetry && !params.showDoneButton && search.phase === 'over'}
      fullscreen
      testParams={params}
      anchorOrigin={{ vertical: search.edge }}
      message={{ unclear: testCantConcludeResult, failed: testFailed, passed: testPassed }[search.outcome]}
      explanation={explanationOf(params)}
      action={[
        search.mustRetry
          ? { ...button, id: 'retry', text: retryTest, onClick: search.retry }
          : { ...button, id: 'done', text: userDoneButton, main: true, onClick: search.decide },
      ]}
    />
  )
}

/** For customers who can't see the dots. */
export function explanationOf(params: PixelScreenProps['params']): TestSnackbarProps['explanation'] {
  if (!params.showConfirmPromptExplanation) return undefined
  const { strings, confirmPixelsExplanationImage: image } = params
  // Texts that a configuration leaves out become empty strings, and `image` is left out altogether
  // unless one is set.
  return {
    linkCaption: strings.confirmPixelsExplanationLinkCaption ?? '',
    title: strings.confirmPixelsExplanationTitle ?? '',
    body: strings.confirmPixelsExplanationBody ?? '',
    returnButtonCaption: strings.confirmPixelsExplanationReturnButtonCaption ?? '',
    ...(image && { image }),
  }
}

const useStyles = makeStyles()(() => {
  // With `border-box` the 2px border counts towards the size, so a mark is 24px across for a
  // `ringRadius` of 12.
  const ring = {
    boxSizing: 'border-box',
    width: 2 * ringRadius,
    height: 2 * ringRadius,
    border: '2px solid',
    borderRadius: '50%',
  } as const
  // The hint is invisible except while it blinks, so reduced motion must set `opacity` to 1 along
  // with stopping the animation, or nobody would see it.
  return {
    surface: { position: 'absolute', inset: 0, overflow: 'hidden' },
    pixel: { position: 'absolute', width: 1, height: 1 },
    ring,
    hint: {
      ...ring,
      width: 32,
      height: 32,
      opacity: 0,
      animation: 'blink 2.5s ease-in-out infinite',
      '@keyframes blink': { '50%': { opacity: 1 } },
      '@media (prefers-reduced-motion: reduce)': { animation: 'none', opacity: 1 },
    },
  }
})
