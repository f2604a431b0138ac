import { JourneyStatus, ViewAlertType } from '#shared'
import type { StoreTab } from './store-tab.ts'

/** Shows how the journey in a tab stands. A clerk who works in another one hears when this needs them, or is done. */
export function showStatus(tab: StoreTab): void {
  const { home, id, status } = tab
  const isWaiting = status === JourneyStatus.ActionRequired || status === JourneyStatus.Done
  if (!isWaiting || home.focusedTabId === id) home.dismiss(`status-${id}`)
  else if (status === JourneyStatus.Done) alertAbout(tab, 'status', 'success', 'store_tab_done')
  else alertAbout(tab, 'status', 'info', 'store_tab_waits')
}

/** Whether a phone would be useless if these tabs ended now. The clerk then reads in which one. */
export function tellOfUnfinishedWork(tabs: StoreTab[]): boolean {
  const unfinished = tabs.filter(({ run }) => run?.mustGoOn)
  for (const tab of unfinished) alertAbout(tab, 'work', 'warning', 'store_tab_works', 'store_tab_works_description')
  return unfinished.length > 0
}

function alertAbout(
  { home, id, name }: StoreTab,
  topic: 'status' | 'work',
  severity: 'info' | 'success' | 'warning',
  title: string,
  description = '',
): void {
  const { tx } = home.toolkit
  home.alert({
    id: `${topic}-${id}`,
    type: ViewAlertType.TabStatus,
    sourceTabId: id,
    severity,
    title: String(tx(title, { tab: name })),
    description: String(tx(description)),
    action: [
      { id: 'tabSelector', caption: String(tx('store_tab_show')) },
      { id: 'close', icon: { icon: 'close' } },
    ],
  })
}
