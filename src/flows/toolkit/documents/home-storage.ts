import { configurationDomainNames } from './domain-names.ts'
import { memoryOf } from './memory.ts'

/** What the phone remembers for the home domain, "applications_user_mobile_dockyra", in its local storage. */
export enum DockyraStorageKey {
  /** 1 once the customer has accepted the terms; nothing else counts. */
  AcceptedTerms = 'accepted_terms',
  RunCount = 'run_count',
  AcceptedPermissions = 'accepted_permissions',
  TestsRun = 'tests_run',
  UserSurveyLastLaunch = 'user_survey_last_launch',
  AskedPermissions = 'asked_permissions',
  AppLaunchedDateTime = 'app_launched_date_time',
}

interface HomeMemory {
  [DockyraStorageKey.AcceptedTerms]: number
  [DockyraStorageKey.RunCount]: number
  [DockyraStorageKey.TestsRun]: number
  /** 1 once the customer has granted what the tests need. */
  [DockyraStorageKey.AcceptedPermissions]?: number
  /** What the landing page has asked for, whatever the answer. */
  [DockyraStorageKey.AskedPermissions]: string[]
  /** The start, by its count, at which the customer was last asked how they like the app. */
  [DockyraStorageKey.UserSurveyLastLaunch]?: number
}

/** What the app remembers of its use, from one start to the next. */
export function homeStorage() {
  const defaults: HomeMemory = {
    [DockyraStorageKey.AcceptedTerms]: 0,
    [DockyraStorageKey.RunCount]: 0,
    [DockyraStorageKey.TestsRun]: 0,
    [DockyraStorageKey.AskedPermissions]: [],
  }
  return memoryOf(configurationDomainNames.home, defaults)
}
