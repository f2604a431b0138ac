import { flag, optional, request, serviceTable, text, texts } from './service-table.ts'

export enum AcmRequest {
  Write,
  GetSerialNumber,
}

/** The modem port of a phone on a store's computer. */
export const acm = serviceTable('acm', AcmRequest, {
  /** Sends AT commands and answers one text for each. */
  write: request(AcmRequest.Write, text('deviceHandle'), texts('commands'), optional(flag('flag'))).answers<string[]>(),
  getSerialNumber: request(AcmRequest.GetSerialNumber, text('deviceHandle')).answers<string>(),
})
