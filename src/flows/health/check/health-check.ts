import { filesize } from 'filesize'
import { BatteryChargingStatus, BatteryHealth, type Device, MobileServiceStatus } from '#device'
import type { JourneyToolkit } from '../../journey.ts'
import type { HealthcheckDocument } from './healthcheck-document.ts'
import type { HealthcheckReporter } from './healthcheck-reporter.ts'

/** What the parts of an open health check share. */
export interface HealthCheck {
  toolkit: JourneyToolkit<object>
  document: HealthcheckDocument
  reporter: HealthcheckReporter
  /** The phone that is looked at, while it is there. Another may take its place. */
  device: Device | undefined
  facts: { os: string; make: string; model: string; osVersion: string }
  /** Aborts when the check is over. */
  signal: AbortSignal
  /** Something lies over the page. Until it is gone, nothing is read. */
  readonly isCovered: boolean
  /** Runs what lies over the page. */
  overPage<Result>(run: () => Promise<Result>): Promise<Result>
  /** Has the page show what has changed. */
  updateView(): void
}

/** What the conditions and captions of a health check can name besides the value that they are about. */
export function healthcheckExpressionScope({ facts: { os, make, model }, toolkit: { tx } }: HealthCheck) {
  return {
    filesize: (bytes: number) => filesize(bytes, { round: 1, spacer: '\u00a0' }),
    BatteryChargingStatus,
    BatteryHealth,
    MobileServiceStatus,
    Date,
    deviceInfo: { OS: os, Make: make, Model: model },
    tx,
  }
}

/** How long a redraw waits for further changes, in milliseconds. */
const frame = 16

/** Makes one redraw of many changes that come at once, and none once the signal has aborted. */
export function oncePerFrame(draw: () => void, signal: AbortSignal): () => void {
  let isPlanned = false
  return () => {
    if (isPlanned) return
    isPlanned = true
    setTimeout(() => {
      isPlanned = false
      if (!signal.aborted) draw()
    }, frame)
  }
}
