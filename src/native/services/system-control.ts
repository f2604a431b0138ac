import { request, serviceTable } from './service-table.ts'

export enum SystemControlRequest {
  GetHostName,
  RebootSystem,
  ShutdownSystem,
}

/** A store's computer itself. */
export const systemControl = serviceTable('systemControl', SystemControlRequest, {
  getHostName: request(SystemControlRequest.GetHostName).answers<string>(),
  rebootSystem: request(SystemControlRequest.RebootSystem),
  shutdownSystem: request(SystemControlRequest.ShutdownSystem),
})
