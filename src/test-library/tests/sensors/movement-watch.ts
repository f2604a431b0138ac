import { TestResultCode } from '#shared'

export type Reading = [x: number, y: number, z: number]

export enum MovementState {
  Starting,
  WaitingForNoMovement,
  WaitingForMovement,
}

interface MovementLimits {
  timeoutMs: number
  calibrationDurationMs: number
  /** What the variances of the three axes must exceed on average. */
  minVarianceToPassTest: number
}

/** Judges by the second whether a phone lay still at first and was moved then. */
export class MovementWatch {
  state = MovementState.Starting
  last: Reading = [0, 0, 0]
  variances: Reading = [0, 0, 0]
  private readings: Reading[] = []
  private hasMeasured = false
  private left: number

  constructor(
    private readonly limits: MovementLimits,
    /** Whether a sensor that tells nothing but 0 is not there. */
    private readonly mayBeMissing: boolean,
  ) {
    this.left = limits.timeoutMs / 1000
  }

  hear(reading: Reading): void {
    this.last = reading
    this.readings.push(reading)
    this.hasMeasured ||= reading.some(value => value !== 0)
  }

  /** The result, once there is one. Nothing stands for a customer who has yet to say whether the sensor may be heard. */
  second(isAllowed: boolean | null = true): TestResultCode | undefined {
    const { timeoutMs, calibrationDurationMs, minVarianceToPassTest } = this.limits
    const isSilent = !this.hasMeasured
    if (isSilent && isAllowed === false) return TestResultCode.NotSupported
    const isMissing = isSilent && this.mayBeMissing
    const lost = isMissing || (isSilent && !isAllowed) ? TestResultCode.NotSupported : TestResultCode.Fail
    if (this.state === MovementState.Starting && (timeoutMs - calibrationDurationMs) / 1000 <= this.left) {
      if (isMissing) return lost
      this.state = MovementState.WaitingForNoMovement
      return undefined
    }
    if (this.left <= 0) return lost

    this.variances = [0, 1, 2].map(axis => variance(this.readings.map(reading => reading[axis] as number))) as Reading
    this.readings = []
    this.left -= 1
    const hasMoved = sum(this.variances) / 3 > minVarianceToPassTest
    if (this.state !== MovementState.WaitingForNoMovement) return hasMoved ? TestResultCode.Pass : undefined
    if (hasMoved) return lost
    this.state = MovementState.WaitingForMovement
    return undefined
  }
}

const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0)

function variance(values: number[]): number {
  if (values.length === 0) return 0
  const mean = sum(values) / values.length
  return sum(values.map(value => (value - mean) ** 2)) / values.length
}
