import { anything, named, nothing, number, record, request, serviceTable } from './service-table.ts'

export enum LineAutomationRequest {
  RegisterPalletWithBPM,
  RegisterBpmForPalletsEvents,
  MoveXy,
  MoveX,
  MoveY,
  GetXPosition,
  GetYPosition,
  SetFingerHeight,
  GetZPosition,
  ChangeFingerType,
  GetActiveFingerType,
  MoveSupportPlatform,
  GetSupportPlatformPosition,
  StartHoming,
  GetHomingXStatus,
  GetHomingYStatus,
  GetHomingZStatus,
  StartXHoming,
  StartYHoming,
  SetDeckPosition,
  GetDeckYAxisActualPosition,
  GetDeckXAxisActualPosition,
  SetDataPlugState,
  GetDataPlugActualState,
  GetDevicePresence,
  SetStatusLed,
  GetLedStatus,
  GripDevice,
  UngripDevice,
  GetGripStatus,
  SetDeviceFlipPosition,
  GetDeviceFlipPosition,
  GetCellHomingStatus,
  StartHomingFlipMotor,
  GetTopLightsActualPosition,
  SetTopLightsPositon,
  GetBottomLightsActualPosition,
  SetBottomLightsPositon,
  GetPalletHeightActualPosition,
  SetPalletHeightActualPosition,
  GetAudioTowerActualPosition,
  SetAudioTowerActualPosition,
  DetectAudio,
  GetAudioDetectState,
  PlaySound,
  GetSpeakerStatus,
  GetCameraStatePosition,
  MoveCamera,
  GetCameraPosition,
  SetCameraPosition,
  StartCameraHome,
  SetCameraLight,
  GetCameraLight,
  GetConveyorEmergencyStopStatus,
  GetPallet0Location,
  MoveConveyor,
  IsPalletMovmentRequested,
  IndexingPallets,
  ActivateAlarm,
  DeactivateAlarm,
  GetRadiantServerStatus,
  GetRadiantPictureAnalysis,
}

export enum LedColor {
  Red,
  Green,
}

export enum LedState {
  On,
  Off,
  Blinking,
}

export enum CameraLightState {
  Off,
  On,
}

/** What the camera-analysis server is told. */
export enum RadiantCommand {
  GetStatus = 'GET_STATUS',
  TakePictureAndAnalyze = 'TAKE_PICTURE_AND_ANALYZE',
}

/** What the camera-analysis server tells. */
export enum RadiantMessageType {
  RadiantStatus = 'RADIANT_STATUS',
  PictureTaken = 'PICTURE_TAKEN',
  PictureAnalyzed = 'PICTURE_ANALYZED',
}

export enum RadiantRequestKind {
  ServerStatus,
  AnalyzePicture,
}

export enum SupportPlatformPosition {
  Down,
  Up,
}

export enum AlarmState {
  Off,
  Active,
}

export enum AudioDetectState {
  NoAudio,
  Detected,
}

export enum ActiveFinger {
  WirelessCharging,
  Touch,
}

export enum SpeakerState {
  Off,
  On,
}

export enum PositionState {
  NotReached,
  Reached,
}

export enum EmergencyStopState {
  Running,
  Stopped,
}

export enum DataPlugState {
  Out,
  In,
}

export enum DevicePresence {
  Presence,
  Missing,
}

export enum FlipPosition {
  Left,
  Right,
  Back,
  Front,
  Device45Degrees,
}

export enum HomingState {
  NotReached,
  Completed,
}

export enum TowerPosition {
  Down,
  Up,
}

/** One controller on the line. */
export interface PlcId {
  ipAddress: string
  port: number
}

const plcId = named<PlcId>()('plcId')
const finger = [plcId, number('fingerId')] as const
const cell = [plcId, number('cellId')] as const
const camera = [plcId, number('cameraId')] as const
const radiant = [anything('radiantId'), anything('payload')] as const
const targetPosition = anything('targetPosition')

/** A robotic test line: a conveyor with pallets of phones, and stations with fingers, cameras, lights and speakers. */
export const selvik = serviceTable('selvik', LineAutomationRequest, {
  registerPalletWithBPM: request(LineAutomationRequest.RegisterPalletWithBPM, anything('palletId'))
    .streams(record('devicePresented'), record('startStation'), nothing('areYouReadyToMove'))
    .notifies(nothing('finishedStation'), nothing('noFreeCells')),
  registerBpmForPalletsEvents: request(LineAutomationRequest.RegisterBpmForPalletsEvents)
    .streams(record('palletFinishedStation'), record('palletRegistered'), record('palletFull'))
    .notifies(
      record('startStation'),
      nothing('enumeratePallets'),
      record('presentDevice'),
      nothing('askAllIfReadyToMove'),
    ),
  moveXy: request(LineAutomationRequest.MoveXy, ...finger, number('x'), number('y')).answers<unknown>(),
  moveX: request(LineAutomationRequest.MoveX, ...finger, number('x')).answers<unknown>(),
  moveY: request(LineAutomationRequest.MoveY, ...finger, number('y')).answers<unknown>(),
  getXPosition: request(LineAutomationRequest.GetXPosition, ...finger).answers<unknown>(),
  getYPosition: request(LineAutomationRequest.GetYPosition, ...finger).answers<unknown>(),
  setFingerHeight: request(LineAutomationRequest.SetFingerHeight, ...finger, number('height')).answers<unknown>(),
  getZPosition: request(LineAutomationRequest.GetZPosition, ...finger).answers<unknown>(),
  changeFingerType: request(
    LineAutomationRequest.ChangeFingerType,
    ...finger,
    number('fingerTypeIndex'),
  ).answers<unknown>(),
  getActiveFingerType: request(LineAutomationRequest.GetActiveFingerType, ...finger).answers<unknown>(),
  moveSupportPlatform: request(
    LineAutomationRequest.MoveSupportPlatform,
    ...cell,
    anything('requiredPos'),
  ).answers<unknown>(),
  getSupportPlatformPosition: request(LineAutomationRequest.GetSupportPlatformPosition, ...cell).answers<unknown>(),
  startHoming: request(LineAutomationRequest.StartHoming, ...finger).answers<unknown>(),
  getHomingXStatus: request(LineAutomationRequest.GetHomingXStatus, ...finger).answers<unknown>(),
  getHomingYStatus: request(LineAutomationRequest.GetHomingYStatus, ...finger).answers<unknown>(),
  getHomingZStatus: request(LineAutomationRequest.GetHomingZStatus, ...finger).answers<unknown>(),
  startXHoming: request(LineAutomationRequest.StartXHoming, ...finger).answers<unknown>(),
  startYHoming: request(LineAutomationRequest.StartYHoming, ...finger).answers<unknown>(),
  setDeckPosition: request(
    LineAutomationRequest.SetDeckPosition,
    plcId,
    anything('xPosition'),
    anything('yPosition'),
  ).answers<unknown>(),
  getDeckYAxisActualPosition: request(LineAutomationRequest.GetDeckYAxisActualPosition, plcId).answers<unknown>(),
  getDeckXAxisActualPosition: request(LineAutomationRequest.GetDeckXAxisActualPosition, plcId).answers<unknown>(),
  setDataPlugState: request(
    LineAutomationRequest.SetDataPlugState,
    ...cell,
    anything('requestedState'),
  ).answers<unknown>(),
  getDataPlugActualState: request(LineAutomationRequest.GetDataPlugActualState, ...cell).answers<unknown>(),
  getDevicePresence: request(LineAutomationRequest.GetDevicePresence, ...cell).answers<unknown>(),
  setStatusLed: request(
    LineAutomationRequest.SetStatusLed,
    ...cell,
    named<{ color: LedColor; state: LedState }>()('led'),
  ).answers<unknown>(),
  getLedStatus: request(LineAutomationRequest.GetLedStatus, ...cell, named<LedColor>()('ledColor')).answers<unknown>(),
  gripDevice: request(LineAutomationRequest.GripDevice, ...cell, anything('position')).answers<unknown>(),
  ungripDevice: request(LineAutomationRequest.UngripDevice, ...cell).answers<unknown>(),
  getGripStatus: request(LineAutomationRequest.GetGripStatus, ...cell).answers<unknown>(),
  setDeviceFlipPosition: request(
    LineAutomationRequest.SetDeviceFlipPosition,
    ...cell,
    anything('position'),
  ).answers<unknown>(),
  getDeviceFlipPosition: request(LineAutomationRequest.GetDeviceFlipPosition, ...cell).answers<unknown>(),
  getCellHomingStatus: request(LineAutomationRequest.GetCellHomingStatus, ...cell).answers<unknown>(),
  startHomingFlipMotor: request(LineAutomationRequest.StartHomingFlipMotor, ...cell).answers<unknown>(),
  getTopLightsActualPosition: request(LineAutomationRequest.GetTopLightsActualPosition, ...cell).answers<unknown>(),
  setTopLightsPositon: request(LineAutomationRequest.SetTopLightsPositon, ...cell, targetPosition).answers<unknown>(),
  getBottomLightsActualPosition: request(
    LineAutomationRequest.GetBottomLightsActualPosition,
    ...cell,
  ).answers<unknown>(),
  setBottomLightsPositon: request(
    LineAutomationRequest.SetBottomLightsPositon,
    ...cell,
    targetPosition,
  ).answers<unknown>(),
  getPalletHeightActualPosition: request(
    LineAutomationRequest.GetPalletHeightActualPosition,
    ...cell,
  ).answers<unknown>(),
  setPalletHeightActualPosition: request(
    LineAutomationRequest.SetPalletHeightActualPosition,
    ...cell,
    targetPosition,
  ).answers<unknown>(),
  getAudioTowerActualPosition: request(LineAutomationRequest.GetAudioTowerActualPosition, ...cell).answers<unknown>(),
  setAudioTowerActualPosition: request(
    LineAutomationRequest.SetAudioTowerActualPosition,
    ...cell,
    targetPosition,
  ).answers<unknown>(),
  detectAudio: request(LineAutomationRequest.DetectAudio, ...cell).answers<unknown>(),
  getAudioDetectState: request(LineAutomationRequest.GetAudioDetectState, ...cell).answers<unknown>(),
  playSound: request(LineAutomationRequest.PlaySound, ...cell, anything('speakerState')).answers<unknown>(),
  getSpeakerStatus: request(LineAutomationRequest.GetSpeakerStatus, ...cell).answers<unknown>(),
  getCameraStatePosition: request(LineAutomationRequest.GetCameraStatePosition, plcId).answers<unknown>(),
  moveCamera: request(LineAutomationRequest.MoveCamera, plcId, anything('direction')).answers<unknown>(),
  getCameraPosition: request(LineAutomationRequest.GetCameraPosition, ...camera).answers<unknown>(),
  setCameraPosition: request(LineAutomationRequest.SetCameraPosition, ...camera, targetPosition).answers<unknown>(),
  startCameraHome: request(LineAutomationRequest.StartCameraHome, ...camera).answers<unknown>(),
  setCameraLight: request(
    LineAutomationRequest.SetCameraLight,
    ...camera,
    named<CameraLightState>()('lightState'),
  ).answers<unknown>(),
  getCameraLight: request(LineAutomationRequest.GetCameraLight, ...camera).answers<unknown>(),
  getConveyorEmergencyStopStatus: request(
    LineAutomationRequest.GetConveyorEmergencyStopStatus,
    plcId,
  ).answers<unknown>(),
  getPallet0Location: request(LineAutomationRequest.GetPallet0Location, plcId).answers<unknown>(),
  moveConveyor: request(LineAutomationRequest.MoveConveyor, plcId).answers<unknown>(),
  isPalletMovmentRequested: request(LineAutomationRequest.IsPalletMovmentRequested, plcId).answers<unknown>(),
  indexingPallets: request(LineAutomationRequest.IndexingPallets, plcId).answers<unknown>(),
  activateAlarm: request(LineAutomationRequest.ActivateAlarm, plcId).answers<unknown>(),
  deactivateAlarm: request(LineAutomationRequest.DeactivateAlarm, plcId).answers<unknown>(),
  getRadiantServerStatus: request(LineAutomationRequest.GetRadiantServerStatus, ...radiant).answers<unknown>(),
  getRadiantPictureAnalysis: request(LineAutomationRequest.GetRadiantPictureAnalysis, ...radiant).answers<unknown>(),
})
