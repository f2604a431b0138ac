import type { Device } from '#device'
import type { FlowToolkit } from '#engine'
import type { SharedFlowsReporter } from '../reporters/shared-flows-reporter.ts'
import type { PermissionsDocument } from './permission-document.ts'

/** The permissions flow to its parent: whether the home screen's device panel shows. */
export interface PermissionsFlowEvents {
  toggleDeviceInfoPanel: { show: boolean }
}

export interface PermissionsFlowNotifications {
  back: unknown
}

/** What the steps of one run of the permissions flow share. */
export interface Asking {
  /** The ids of the permissions that the journey needs. */
  asked: string[]
  device: Device
  document: PermissionsDocument
  /** The journey's configuration domain, for descriptions and records of its own. */
  flowId: string
  /** Asks again until everything is granted. */
  forceAccept: boolean
  reporter: SharedFlowsReporter
  appBar: { show?: boolean | undefined; title?: string | undefined } | undefined
  toolkit: FlowToolkit<unknown, PermissionsFlowEvents, PermissionsFlowNotifications>
  /** The customer went back: nothing more is asked. */
  isStopped(): boolean
  /** The answer of the customer or the phone; nothing once the customer went back. */
  answerOf<Answer>(asked: PromiseLike<Answer>): Promise<Answer | undefined>
}
