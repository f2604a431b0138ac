import { anything, flag, named, request, serviceTable } from './service-table.ts'

export enum CameraRequest {
  GetCameraList,
  CaptureStillImageNoPreview,
  GetAvailableFlashDevices,
  TriggerFlashDevice,
}

export enum CameraPosition {
  Front,
  Rear,
}

/** Cameras and their flashes. */
export const camera = serviceTable('camera', CameraRequest, {
  getCameraList: request(CameraRequest.GetCameraList).answers<unknown[]>(),
  captureStillImageNoPreview: request(CameraRequest.CaptureStillImageNoPreview, anything('cameraId'))
    .answers<unknown>()
    .convertsErrors(),
  getAvailableFlashDevices: request(CameraRequest.GetAvailableFlashDevices).answers<CameraPosition[]>(),
  triggerFlashDevice: request(
    CameraRequest.TriggerFlashDevice,
    flag('enable'),
    named<CameraPosition>()('position'),
  ).convertsErrors(),
})
