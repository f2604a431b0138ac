import { EligibilityStringKey, whenAborted } from '#shared'
import type { JourneyToolkit } from '../journey.ts'
import { translateIfDefined } from '../toolkit/index.ts'

/** Restyles the home screen around a check: how far the customer is, the title, the ways out. */
export function createEligibilityAppBar(
  { event, on, signal, tx }: Pick<JourneyToolkit, 'event' | 'on' | 'signal' | 'tx'>,
  showsProgress: boolean,
) {
  let value = 0
  let isBackActive = true
  const updateProgress = (show: boolean) => {
    if (showsProgress) event('toggleProgressBar', { show, value })
  }
  whenAborted(signal, () => {
    if (showsProgress) event('toggleProgressBar', { show: false })
    // Pages of a check hide the one and show the other, and nobody else would put that back.
    event('toggleAppBar', { show: true })
    event('toggleAppBarBackButton', { show: false })
  })

  return {
    updateProgress,
    /** `done` of so many steps are behind the customer. */
    progressInput(done: number, total: number) {
      value = total === 0 || done >= total ? 100 : Math.floor((done / total) * 100)
      updateProgress(true)
    },
    setAppBar(show: boolean) {
      updateProgress(show)
      event('toggleAppBar', { show })
      event('toggleAppBarBackButton', { show: true })
    },
    setAppTitle() {
      const title = translateIfDefined(EligibilityStringKey.SetAppTitle, tx)
      if (title) event('setAppTitle', { title })
    },
    revertAppTitleToDefault: () => event('setAppTitle', { revertToDefault: true }),
    toggleAppBar: (payload: { show: boolean }) => event('toggleAppBar', payload),
    toggleBackButton: (show: boolean) => event('toggleAppBarBackButton', { show }),
    setBackFunctionalityActivation(isActive: boolean) {
      isBackActive = isActive
    },
    toggleCloseButton: (show: boolean) => event('toggleCloseButton', { show, skipRetail: true }),
    /** Promises the next press on Back. While a step can't be left, presses are for the step itself. */
    backClicked: (until: AbortSignal, onInactive?: () => void) =>
      new Promise<'back'>(resolve => on('back', () => (isBackActive ? resolve('back') : onInactive?.()), until)),
    handleBackByChildren: (status: boolean) => event('handleBackButtonByChildren', { status }),
  }
}

export type EligibilityAppBar = ReturnType<typeof createEligibilityAppBar>
