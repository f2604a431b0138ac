import type { ThemeConfiguration } from '#contracts'
import { apiRoot, type Device } from '#device'
import type { FlowToolkit } from '#engine'
import type { DockyraExitCode } from '#shared'
import type { AutoLaunchFlow } from '../journey.ts'
import { createFlowLogger, DockyraStorageKey } from '../toolkit/index.ts'
import type { DeviceInfoHelper } from './device-info.ts'
import { type HomeDocument, homeDocument } from './home-document.ts'
import type { DockyraReporter } from './home-reporter.ts'
import type { HostAppEvents } from './host-app-events.ts'
import type { HomeInput } from './shell-events.ts'

/** The home screen's developer log. */
export const log = createFlowLogger('mobile-dockyra')

interface HomeMemory {
  [DockyraStorageKey.AcceptedTerms]: number
  [DockyraStorageKey.RunCount]: number
  [DockyraStorageKey.TestsRun]: number
  /** The start, by its count, at which the customer was last asked how they like the app. */
  [DockyraStorageKey.UserSurveyLastLaunch]?: number
}

/** What the app remembers of its use, from one start to the next. */
export function homeStorage() {
  const defaults: HomeMemory = {
    [DockyraStorageKey.AcceptedTerms]: 0,
    [DockyraStorageKey.RunCount]: 0,
    [DockyraStorageKey.TestsRun]: 0,
  }
  return apiRoot.api.dataStore.localStorage(homeDocument.name, defaults)
}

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
  tellHostApp: HostAppEvents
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
