import type { IconDescriptor } from '../common/icon.ts'
import type { ViewActionButton } from '../common/view-action-button.ts'

/** Tells the customer that the phone has no connection, and offers ways to get one. */
export interface TroubleshootConnectivityView {
  input: {
    /** Texts may hold markup. */
    strings: { title: string; body: string; comment: string }
    statusIcon?: IconDescriptor | undefined
    /** The app keeps trying while the customer reads. */
    isProcessing?: boolean
    buttonArray?: ViewActionButton[]
    linkList?: { Id: number | string; caption: string }[]
  }
  result: undefined
  events: { buttonAction: { actionId: string }; linkAction: { linkId: string } }
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    TroubleshootConnectivity: TroubleshootConnectivityView
  }
}
