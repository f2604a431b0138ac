import type { FlowToolkit } from '#engine'
import { DockyraStorageKey, homeStorage } from '../../toolkit/index.ts'

/** Customers know the app after so many starts, and are not asked again for as many as this. */
const firstSurvey = 5
const surveyInterval = 50

/** Has the host app ask the customer, once in a while, how they like the app. */
export async function userSurveyHook(launchCount: number, externalEvent: FlowToolkit['externalEvent']): Promise<void> {
  const storage = homeStorage()
  const lastSurvey = await storage.getEntry(DockyraStorageKey.UserSurveyLastLaunch)
  if (launchCount < (lastSurvey === undefined ? firstSurvey : lastSurvey + surveyInterval)) return
  await storage.updateStorage({ [DockyraStorageKey.UserSurveyLastLaunch]: launchCount })
  externalEvent('userSatisfaction', {})
}
