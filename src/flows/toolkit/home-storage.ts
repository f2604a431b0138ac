/** What the phone remembers for the home domain, "applications_user_mobile_dockyra", in its local storage. */
export enum DockyraStorageKey {
  /** 1 once the customer has accepted the terms; nothing else counts. */
  AcceptedTerms = 'accepted_terms',
  RunCount = 'run_count',
  AcceptedPermissions = 'accepted_permissions',
  TestsRun = 'tests_run',
  UserSurveyLastLaunch = 'user_survey_last_launch',
  AppLaunchedDateTime = 'app_launched_date_time',
}
