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
const targetPosition = number('targetPosition')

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
  moveXy: request(LineAutomationRequest.MoveXy, ...finger, number('x'), number('y')),
  moveX: request(LineAutomationRequest.MoveX, ...finger, number('x')),
  moveY: request(LineAutomationRequest.MoveY, ...finger, number('y')),
  getXPosition: request(LineAutomationRequest.GetXPosition, ...finger).answers<number>(),
  getYPosition: request(LineAutomationRequest.GetYPosition, ...finger).answers<number>(),
  setFingerHeight: request(LineAutomationRequest.SetFingerHeight, ...finger, number('height')),
  getZPosition: request(LineAutomationRequest.GetZPosition, ...finger).answers<number>(),
  changeFingerType: request(LineAutomationRequest.ChangeFingerType, ...finger, number('fingerTypeIndex')),
  getActiveFingerType: request(LineAutomationRequest.GetActiveFingerType, ...finger).answers<ActiveFinger>(),
  moveSupportPlatform: request(
    LineAutomationRequest.MoveSupportPlatform,
    ...cell,
    named<SupportPlatformPosition>()('requiredPos'),
  ),
  getSupportPlatformPosition: request(
    LineAutomationRequest.GetSupportPlatformPosition,
    ...cell,
  ).answers<SupportPlatformPosition>(),
  startHoming: request(LineAutomationRequest.StartHoming, ...finger),
  getHomingXStatus: request(LineAutomationRequest.GetHomingXStatus, ...finger).answers<HomingState>(),
  getHomingYStatus: request(LineAutomationRequest.GetHomingYStatus, ...finger).answers<HomingState>(),
  getHomingZStatus: request(LineAutomationRequest.GetHomingZStatus, ...finger).answers<HomingState>(),
  startXHoming: request(LineAutomationRequest.StartXHoming, ...finger),
  startYHoming: request(LineAutomationRequest.StartYHoming, ...finger),
  setDeckPosition: request(LineAutomationRequest.SetDeckPosition, plcId, number('xPosition'), number('yPosition')),
  getDeckYAxisActualPosition: request(LineAutomationRequest.GetDeckYAxisActualPosition, plcId).answers<number>(),
  getDeckXAxisActualPosition: request(LineAutomationRequest.GetDeckXAxisActualPosition, plcId).answers<number>(),
  setDataPlugState: request(LineAutomationRequest.SetDataPlugState, ...cell, named<DataPlugState>()('requestedState')),
  getDataPlugActualState: request(LineAutomationRequest.GetDataPlugActualState, ...cell).answers<DataPlugState>(),
  getDevicePresence: request(LineAutomationRequest.GetDevicePresence, ...cell).answers<DevicePresence>(),
  setStatusLed: request(
    LineAutomationRequest.SetStatusLed,
    ...cell,
    named<{ color: LedColor; state: LedState }>()('led'),
  ),
  getLedStatus: request(LineAutomationRequest.GetLedStatus, ...cell, named<LedColor>()('ledColor')).answers<LedState>(),
  gripDevice: request(LineAutomationRequest.GripDevice, ...cell, number('position')),
  ungripDevice: request(LineAutomationRequest.UngripDevice, ...cell),
  getGripStatus: request(LineAutomationRequest.GetGripStatus, ...cell).answers<unknown>(),
  setDeviceFlipPosition: request(
    LineAutomationRequest.SetDeviceFlipPosition,
    ...cell,
    named<FlipPosition>()('position'),
  ),
  getDeviceFlipPosition: request(LineAutomationRequest.GetDeviceFlipPosition, ...cell).answers<FlipPosition>(),
  getCellHomingStatus: request(LineAutomationRequest.GetCellHomingStatus, ...cell).answers<HomingState>(),
  startHomingFlipMotor: request(LineAutomationRequest.StartHomingFlipMotor, ...cell),
  getTopLightsActualPosition: request(LineAutomationRequest.GetTopLightsActualPosition, ...cell).answers<number>(),
  setTopLightsPositon: request(LineAutomationRequest.SetTopLightsPositon, ...cell, targetPosition),
  getBottomLightsActualPosition: request(
    LineAutomationRequest.GetBottomLightsActualPosition,
    ...cell,
  ).answers<number>(),
  setBottomLightsPositon: request(LineAutomationRequest.SetBottomLightsPositon, ...cell, targetPosition),
  getPalletHeightActualPosition: request(
    LineAutomationRequest.GetPalletHeightActualPosition,
    ...cell,
  ).answers<number>(),
  setPalletHeightActualPosition: request(LineAutomationRequest.SetPalletHeightActualPosition, ...cell, targetPosition),
  getAudioTowerActualPosition: request(
    LineAutomationRequest.GetAudioTowerActualPosition,
    ...cell,
  ).answers<TowerPosition>(),
  setAudioTowerActualPosition: request(
    LineAutomationRequest.SetAudioTowerActualPosition,
    ...cell,
    named<TowerPosition>()('targetPosition'),
  ),
  detectAudio: request(LineAutomationRequest.DetectAudio, ...cell),
  getAudioDetectState: request(LineAutomationRequest.GetAudioDetectState, ...cell).answers<AudioDetectState>(),
  playSound: request(LineAutomationRequest.PlaySound, ...cell, named<SpeakerState>()('speakerState')),
  getSpeakerStatus: request(LineAutomationRequest.GetSpeakerStatus, ...cell).answers<SpeakerState>(),
  getCameraStatePosition: request(LineAutomationRequest.GetCameraStatePosition, plcId).answers<PositionState>(),
  moveCamera: request(LineAutomationRequest.MoveCamera, plcId, anything('direction')),
  getCameraPosition: request(LineAutomationRequest.GetCameraPosition, ...camera).answers<number>(),
  setCameraPosition: request(LineAutomationRequest.SetCameraPosition, ...camera, targetPosition),
  startCameraHome: request(LineAutomationRequest.StartCameraHome, ...camera),
  setCameraLight: request(LineAutomationRequest.SetCameraLight, ...camera, named<CameraLightState>()('lightState')),
  getCameraLight: request(LineAutomationRequest.GetCameraLight, ...camera).answers<CameraLightState>(),
  getConveyorEmergencyStopStatus: request(
    LineAutomationRequest.GetConveyorEmergencyStopStatus,
    plcId,
  ).answers<EmergencyStopState>(),
  getPallet0Location: request(LineAutomationRequest.GetPallet0Location, plcId).answers<unknown>(),
  moveConveyor: request(LineAutomationRequest.MoveConveyor, plcId),
  isPalletMovmentRequested: request(LineAutomationRequest.IsPalletMovmentRequested, plcId).answers<unknown>(),
  indexingPallets: request(LineAutomationRequest.IndexingPallets, plcId),
  activateAlarm: request(LineAutomationRequest.ActivateAlarm, plcId).answers<AlarmState>(),
  deactivateAlarm: request(LineAutomationRequest.DeactivateAlarm, plcId).answers<AlarmState>(),
  getRadiantServerStatus: request(LineAutomationRequest.GetRadiantServerStatus, ...radiant).answers<unknown>(),
  getRadiantPictureAnalysis: request(LineAutomationRequest.GetRadiantPictureAnalysis, ...radiant).answers<unknown>(),
})
