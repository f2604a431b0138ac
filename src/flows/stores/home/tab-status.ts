import { JourneyStatus, ViewAlertType } from '#shared'
import type { StoreTab } from './store-tab.ts'

/** Shows how the journey in a tab stands. An agent who works in another one hears when this needs them, or is done. */
export function showStatus({ home, id, name, status }: StoreTab): void {
  const { tx } = home.toolkit
  const isWaiting = status === JourneyStatus.ActionRequired || status === JourneyStatus.Done
  if (!isWaiting || home.focusedTabId === id) {
    home.dismiss(`status-${id}`)
    return
  }
  const isDone = status === JourneyStatus.Done
  home.alert({
    id: `status-${id}`,
    type: ViewAlertType.TabStatus,
    sourceTabId: id,
    severity: isDone ? 'success' : 'info',
    title: String(tx(isDone ? 'store_tab_done' : 'store_tab_waits', { tab: name })),
    action: [
      { id: 'tabSelector', caption: String(tx('store_tab_show')) },
      { id: 'close', icon: { icon: 'close' } },
    ],
  })
}
