import type { ConnectivityAppDeliveryView, DeliveryOption } from '../transfer/connectivity-app-delivery.ts'
import type { StoreConnectionMethod } from './retail-dockyra.ts'

/** How the store's app gets onto a phone and, on the same page, how that phone then finds the store's computer. */
export interface QrDeliveryAndConnectView {
  input: {
    strings: {
      or: string
      qrDownloadTitle: string
      connectionMethodTitle: string
      connectionMethodDescription: string
    }
    /** Leads to the app. */
    qrLink?: string | undefined
    deliveryOptions: DeliveryOption[]
    connectionMethods: StoreConnectionMethod[]
  }
  result: undefined
  events: {
    connectionMethodEnterCode: { id: string; connectButtonSelected: string; enteredCode: string }
  } & Pick<ConnectivityAppDeliveryView['events'], 'deliveryOptionSelected'>
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    QrDeliveryAndConnect: QrDeliveryAndConnectView
  }
}
