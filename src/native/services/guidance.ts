import { named, record, request, serviceTable } from './service-table.ts'

export enum GuidanceRequest {
  Run,
  RunGuideMe,
}

/** Why a guide ended. */
export enum GuideFinishReason {
  GuideCompleted = 'GuideCompleted',
  MistakenlyClicked = 'MistakenlyClicked',
  OtherAppInterrupt = 'OtherAppInterrupt',
  BackButton = 'BackButton',
  HomeOrRecentAppsPressed = 'HomeOrRecentAppsPressed',
  Timeout = 'Timeout',
  MenuExitButton = 'MenuExitButton',
  MissingPermission = 'MissingPermission',
  MissingConfiguration = 'MissingConfiguration',
}

export enum GuideExitChoice {
  ExitHere = 'ExitHere',
  RestartGuide = 'RestartGuide',
  ReturnToApp = 'ReturnToApp',
}

export enum GuideEndPrompt {
  GuideCompleted = 'GuideCompleted',
  Oops = 'Oops',
  None = 'None',
}

export interface GuideProgress {
  finishGuideReason?: `${GuideFinishReason}`
  performedSteps: unknown
}

/** Guides that lead the customer through the phone's own settings screens. */
export const guidance = serviceTable('guidance', GuidanceRequest, {
  run: request(GuidanceRequest.Run),
  runGuideMe: request(GuidanceRequest.RunGuideMe, record('guide'))
    .answers<GuideProgress>()
    .streams(named<GuideProgress>()('guideEvent')),
})
