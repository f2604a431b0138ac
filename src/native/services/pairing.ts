import { anything, record, request, serviceTable } from './service-table.ts'

export enum PairingRequest {
  RegisterListener,
  Connect,
  GetConnectionStatus,
}

/** Pairs the phone with another device. */
export const pairing = serviceTable('pairing', PairingRequest, {
  registerListener: request(PairingRequest.RegisterListener, record('listenerInfo'))
    .streams(anything('connected'), anything('disconnected'), anything('disconnectedSuccessfully'))
    .stops(),
  connect: request(PairingRequest.Connect, record('connectionInfo'))
    .streams(anything('connected'), anything('disconnected'))
    .stops(),
  getConnectionStatus: request(PairingRequest.GetConnectionStatus).answers<unknown>(),
})
