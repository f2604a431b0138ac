import type { ThemeConfiguration } from '#contracts'
import type { Device } from '#device'
import type { FlowToolkit } from '#engine'
import type { DockyraExitCode } from '#shared'
import type { AutoLaunchFlow } from '../../journey.ts'
import { createFlowLogger } from '../../toolkit/index.ts'
import type { DeviceInfoHelper } from '../start/device-info.ts'
import type { HomeDocument } from './home-document.ts'
import type { DockyraReporter } from './home-reporter.ts'
import type { HomeInput } from './shell-events.ts'

/** The home screen's developer log. */
export const log = createFlowLogger('mobile-dockyra')

export interface HomeFlowInput {
  /** Opens the app for one journey. */
  autoLaunchFlow?: AutoLaunchFlow | undefined
}

/** What the home flow prepares at the start of the app and keeps until it ends. */
export interface Home {
  toolkit: FlowToolkit<HomeFlowInput | undefined>
  device: Device
  deviceInfo: DeviceInfoHelper
  document: HomeDocument
  theme: ThemeConfiguration
  reporter: DockyraReporter
  /** What the home view shows when it opens. */
  input: HomeInput
  /** The start of the app, counted from 1, and whether the customer had accepted the terms before it. */
  launchCount: number
  termsAccepted: boolean
  /** The journey that the app was opened for, until it has ended. */
  autoLaunchFlow: AutoLaunchFlow | undefined
  /** Onboarding, terms and whatever else comes once are over. */
  isIntroduced: boolean
  /** The customer pressed Home since the app started. */
  isRestarted: boolean
}

export interface HomeFlowResult {
  exitCode: DockyraExitCode
  /** The record that ended the home screen, when there is one. */
  payload?: unknown
}
