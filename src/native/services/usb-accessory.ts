import { anything, record, request, serviceTable } from './service-table.ts'

export enum UsbAccessoryRequest {
  RerouteHID,
  InitializeAccessory,
  IsAccessoryReady,
  MouseEvent,
}

/** A USB accessory of a store's computer that acts as a phone's input device. */
export const usbAccessory = serviceTable('usbAccessory', UsbAccessoryRequest, {
  rerouteHID: request(UsbAccessoryRequest.RerouteHID, anything('type')).stops(),
  initializeAccessory: request(UsbAccessoryRequest.InitializeAccessory),
  isAccessoryReady: request(UsbAccessoryRequest.IsAccessoryReady).answers<boolean>(),
  mouseEvent: request(UsbAccessoryRequest.MouseEvent, record('mouseEvent')),
})
