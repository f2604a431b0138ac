import { request, serviceTable, texts } from './service-table.ts'

export enum IngenicoRequest {
  DisplayMessage,
  ReadCard,
  CloseDevice,
}

/** A store's card reader. */
export const ingenico = serviceTable('ingenico', IngenicoRequest, {
  displayMessage: request(IngenicoRequest.DisplayMessage, texts('messagesArr')),
  readCard: request(IngenicoRequest.ReadCard).answers<unknown>(),
  closeDevice: request(IngenicoRequest.CloseDevice),
})
