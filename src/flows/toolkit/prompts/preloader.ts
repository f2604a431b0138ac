import type { PreloaderView } from '#contracts/prompts'
import type { FlowToolkit, ViewProxy } from '#engine'

/** Shows and takes away the loading view in one slot of a flow. A view that the flow opens there takes its place. */
export function createPreloaderHelper({ view, views }: Pick<FlowToolkit, 'view' | 'views'>, slot = 0) {
  let shown: ViewProxy<PreloaderView> | undefined
  const remove = () => {
    shown?.remove()
    shown = undefined
  }
  return {
    show: (input: PreloaderView['input'] = {}) => {
      remove()
      shown = view(slot, views.Preloader, input)
    },
    remove,
  }
}
