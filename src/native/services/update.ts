import { number, request, serviceTable } from './service-table.ts'

export enum UpdateRequest {
  CheckForUpdate,
  DeployUpdate,
  TrackPid,
  RedirectToSystemUpdateScreen,
}

/** Updates of the app itself. */
export const update = serviceTable('update', UpdateRequest, {
  checkForUpdate: request(UpdateRequest.CheckForUpdate).answers<{ hasUpdate: boolean }>(),
  deployUpdate: request(UpdateRequest.DeployUpdate).answers<{ url: string }>(),
  trackPid: request(UpdateRequest.TrackPid, number('pid')),
  redirectToSystemUpdateScreen: request(UpdateRequest.RedirectToSystemUpdateScreen),
})
