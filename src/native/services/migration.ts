import { anything, record, request, serviceTable } from './service-table.ts'

export enum MigrationRequest {
  Prepare,
  Connect,
  Transfer,
}

/** Moves content between two devices through a store's computer. */
export const migration = serviceTable('migration', MigrationRequest, {
  listen: request(MigrationRequest.Prepare)
    .streams(anything('connected'), anything('disconnected'), anything('transferProgress'), anything('transferDone'))
    .stops(),
  connect: request(MigrationRequest.Connect, record('connectionInfo')).streams(anything('connected')).stops(),
  transfer: request(MigrationRequest.Transfer, record('transferInfo')).streams(anything('progress')).stops(),
})
