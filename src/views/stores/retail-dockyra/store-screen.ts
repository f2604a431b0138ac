import { createContext, type RefCallback, use } from 'react'
import type { DeviceRole, RetailDockyraView, StoreFeature, StoreTabRecord } from '#contracts/stores'
import type { ViewProps } from '../../display/view-props.ts'

export type StoreProps = ViewProps<RetailDockyraView>

/** What the pieces of a store's home screen share: its input, the focused tab, and what the clerk does there. */
export interface StoreScreen {
  props: StoreProps
  tab: StoreTabRecord
  /** Its place among the tabs. */
  tabIndex: number
  /** The flow of the focused tab is running. */
  isRunning: boolean
  activeRole: DeviceRole
  showRole(role: DeviceRole): void
  isPanelExpanded: boolean
  togglePanel(): void
  selectTab(id: string | undefined): void
  clickJourney(feature: StoreFeature): void
  /** For the place of a journey: the focus is there once that is over. */
  wayBackTo(journeyId: string): RefCallback<HTMLElement> | undefined
  explain(journeyId: string): void
  /** The journey whose explanation is open. */
  explained: StoreFeature | undefined
  closeExplanation(): void
  code: string
  typeCode(text: string): void
}

export const storeScreen = createContext<StoreScreen | undefined>(undefined)

export function useStore(): StoreScreen {
  const screen = use(storeScreen)
  if (!screen) throw new Error('This piece belongs to the home screen of a store')
  return screen
}
