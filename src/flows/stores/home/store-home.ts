import type { RetailDockyraView, ViewAlert } from '#contracts/stores'
import type { FlowToolkit, ViewProxy } from '#engine'
import { createFlowLogger, type PromptConfig } from '../../toolkit/index.ts'
import type { RetailDocument, RetailPromptKey } from '../retail-document.ts'
import { askInStore } from './ask-agent.ts'
import type { StoreTab } from './store-tab.ts'

export const log = createFlowLogger('retail-dockyra')

/** The home screen of a store's computer, from its opening to the agent's logout. */
export class StoreHome {
  tabs: StoreTab[] = []
  alerts: ViewAlert[] = []
  focusedTabId = ''
  /** Without a connection, phones can only come by cable. */
  isOnline = true

  constructor(
    readonly toolkit: FlowToolkit<unknown>,
    readonly document: RetailDocument,
    readonly view: ViewProxy<RetailDockyraView>,
  ) {}

  promptOf(key: RetailPromptKey): PromptConfig | undefined {
    return (this.document.prompts as Record<string, PromptConfig | undefined>)[key]
  }

  /** Asks the agent over all tabs; the id of the answer, or nothing where that is not configured. */
  ask(key: RetailPromptKey, values?: object): Promise<string | undefined> {
    return askInStore(this, key, undefined, { values })
  }

  /** Draws the tabs as they are now. */
  show(): void {
    if (!this.view.isShown) return
    this.view.update({
      tabs: this.tabs.map(tab => tab.record()),
      focusedTabId: this.focusedTabId,
      currentlyRunningFlowTabs: this.tabs.filter(({ isInJourney }) => isInJourney).map(({ id }) => id),
      viewAlerts: this.alerts,
    })
  }

  /** Tells of something in a tab that the agent does not see now. */
  alert(alert: ViewAlert): void {
    this.dismiss(alert.id)
    this.alerts = [...this.alerts, alert]
    this.show()
  }

  dismiss(id: string): void {
    this.alerts = this.alerts.filter(alert => alert.id !== id)
    this.show()
  }
}
