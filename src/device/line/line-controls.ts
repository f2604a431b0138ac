import {
  CameraLightState,
  type ClientSet,
  type FlipPosition,
  LedColor,
  LedState,
  type PlcId,
  RadiantCommand,
} from '#native'
import type { CellInfo } from './line-configuration.ts'
import type { LineResource } from './line-resources.ts'

type LineClient = ClientSet['selvik']

/** The controller behind a resource, which the line's service reaches by its address. */
abstract class PlcControl {
  static readonly apiName: string = ''
  protected readonly plcId: PlcId

  constructor(
    protected readonly resource: LineResource,
    protected readonly client: LineClient,
    protected readonly cell: CellInfo | null = null,
  ) {
    const { ipAddress, ipPort } = resource.instrument
    if (!ipPort) throw new Error('plc port is mandatory')
    this.plcId = { ipAddress, port: ipPort }
  }

  protected get cellId(): number {
    return this.cell?.id ?? 0
  }
}

/** The deck on which phones come to the line and leave it. */
export class LoadingPlcControl extends PlcControl {
  static override readonly apiName = 'loadingPlc'

  setDeckPosition(x: number, y: number) {
    return this.client.setDeckPosition(this.plcId, x, y)
  }

  getDevicePresenceStatus() {
    return this.client.getDevicePresence(this.plcId, this.cellId).promise()
  }

  getDeckYAxisActualPosition() {
    return this.client.getDeckYAxisActualPosition(this.plcId)
  }

  getDeckXAxisActualPosition() {
    return this.client.getDeckXAxisActualPosition(this.plcId)
  }

  /** A deck has no plug: this and the next two do nothing. */
  async connectDevice(): Promise<void> {}
  async disconnectDevice(): Promise<void> {}
  async getDataPlugState(): Promise<void> {}
}

enum FingerHeight {
  Down,
  Up,
}

/** A finger that moves over the phones of a station, with one of its heads. */
export class XyFingerControl extends PlcControl {
  static override readonly apiName = 'xyFinger'
  private readonly fingerId = this.resource.fingerIndex ?? 0

  changeToProperFinger() {
    return this.client.changeFingerType(this.plcId, this.fingerId, this.resource.fingerTypeIndex ?? 0).promise()
  }

  moveFingerDown() {
    return this.setFingerHeight(FingerHeight.Down)
  }

  moveFingerUp() {
    return this.setFingerHeight(FingerHeight.Up)
  }

  moveXy(x: number, y: number) {
    return this.client.moveXy(this.plcId, this.fingerId, x, y).promise()
  }

  setFingerHeight(height: number) {
    return this.client.setFingerHeight(this.plcId, this.fingerId, height).promise()
  }
}

/** The cell of a pallet, which holds a phone and turns it over. */
export class PalletPlcControl extends PlcControl {
  static override readonly apiName = 'palletPlc'

  setStatusLed(led: { color: LedColor; state: LedState }) {
    return this.client.setStatusLed(this.plcId, this.cellId, led).promise()
  }

  setGreenLedOn() {
    return this.setStatusLed({ color: LedColor.Green, state: LedState.On })
  }

  setGreenLedOff() {
    return this.setStatusLed({ color: LedColor.Green, state: LedState.Off })
  }

  gripDevice({ grip = 0 }: { grip?: number } = {}) {
    return this.client.gripDevice(this.plcId, this.cellId, grip).promise()
  }

  ungripDevice() {
    return this.client.ungripDevice(this.plcId, this.cellId)
  }

  getGripStatus() {
    return this.client.getGripStatus(this.plcId, this.cellId)
  }

  flipDevice(position: FlipPosition) {
    return this.client.setDeviceFlipPosition(this.plcId, this.cellId, position).promise()
  }

  getCellHomingStatus() {
    return this.client.getCellHomingStatus(this.plcId, this.cellId).promise()
  }
}

/** The oval track that carries the pallets from station to station. */
export class ConveyorPlcControl extends PlcControl {
  static override readonly apiName = 'conveyorPlc'

  getPallet0Location() {
    return this.client.getPallet0Location(this.plcId).promise()
  }

  moveConveyor() {
    return this.client.moveConveyor(this.plcId).promise()
  }

  isPalletMovmentRequested() {
    return this.client.isPalletMovmentRequested(this.plcId).promise()
  }

  indexingPallets() {
    return this.client.indexingPallets(this.plcId).promise()
  }

  activateAlarm() {
    return this.client.activateAlarm(this.plcId).promise()
  }

  deactivateAlarm() {
    return this.client.deactivateAlarm(this.plcId).promise()
  }
}

/** The chamber in which phones are looked at and listened to. */
export class CosmeticAudioPlcControl extends PlcControl {
  static override readonly apiName = 'cosmeticAudioPlc'

  setCameraLightOn(cameraId: number) {
    return this.client.setCameraLight(this.plcId, cameraId, CameraLightState.On).promise()
  }

  setCameraLightOff(cameraId: number) {
    return this.client.setCameraLight(this.plcId, cameraId, CameraLightState.Off).promise()
  }
}

/** A cell that is only a port of a hub. It is worked with like one that can hold and turn a phone. */
export class AcronameHubPortControl extends PlcControl {
  static override readonly apiName = 'acronameHubPort'

  async gripDevice(_options?: { grip?: number }): Promise<void> {}
  async flipDevice(_position: FlipPosition): Promise<void> {}
}

/** A camera whose pictures a server analyses. */
export class RadiantCameraControl {
  constructor(
    private readonly resource: LineResource,
    private readonly client: LineClient,
  ) {}

  getServerStatus() {
    return this.client.getRadiantServerStatus(this.radiantId, this.payload(RadiantCommand.GetStatus)).promise()
  }

  takePictureAndAnalyze() {
    const payload = this.payload(RadiantCommand.TakePictureAndAnalyze)
    return this.client.getRadiantPictureAnalysis(this.radiantId, payload).promise()
  }

  private get radiantId() {
    const { ipAddress, ipPort } = this.resource.instrument
    return { ipAddress, port: ipPort }
  }

  private payload(command: RadiantCommand) {
    return { command, cameraIndex: this.resource.cameraIndex }
  }
}
