import type { Sent } from '#contracts'
import type { PreloaderView } from '#contracts/prompts'
import type { FlowToolkit, ViewProxy } from '#engine'

/**
 * Shows and takes away the loading view in one slot of a flow. A view that the flow opens there takes its place. The work may have
 * stages, each with a caption of its own:
 *
 *     const preloader = createPreloaderHelper(toolkit)
 *     preloader.strings(document.preloaderStrings)
 *     preloader.show('timeline')
 */
export function createPreloaderHelper({ view, views, tx }: Pick<FlowToolkit, 'view' | 'views' | 'tx'>, slot = 0) {
  let shown: ViewProxy<PreloaderView> | undefined
  let captions: Record<string, string> = {}
  return {
    /** Learns the captions of the stages. */
    strings: (stages: Record<string, string> = {}) => {
      captions = stages
    },
    /** Shows the stage of that name, or just that something goes on. */
    show: (stage?: string | Sent<PreloaderView['input']>) => {
      const input = typeof stage === 'string' ? { information: tx(captions[stage] ?? '') } : stage
      if (shown?.isShown) shown.update({ information: '', ...input })
      else shown = view(slot, views.Preloader, { ...input })
    },
    remove: () => {
      shown?.remove()
      shown = undefined
    },
  }
}
