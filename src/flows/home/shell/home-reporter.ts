import type { UserAction } from '#contracts'
import { apiRoot, type LogContext } from '#device'
import { generateGuid, packageVersion } from '#shared'
import { record, recordWriters } from '../../toolkit/index.ts'

/** What each operation writes: the type of its record, and the record's data from the facts it is given. */
const records = {
  contextLogData: record('context_log_data', (data: object) => data),
  launched: record('app_launch', (first_launch: boolean, is_pre_loaded: boolean, launch_counter: number) => ({
    dockyra_version: packageVersion,
    first_launch,
    is_pre_loaded,
    launch_counter,
  })),
  deviceInfo: record('device_info', (device: object, mobile_network: object) => ({ device, mobile_network })),
  carrierInfo: record('network_info_after_permissions', (info: object) => info),
  changeJourneys: record('journey_selected', (journey_id: string) => ({ journey_id })),
  overflowMenuItemSelected: record('overflow_menu_item_selected', (id: string, url: string) => ({ id, url })),
  overflowMenuItemNotifications: record(
    'overflow_menu_notificatons',
    (id: string, enable: boolean, actionSucceeded: boolean) => ({ id, enable, actionSucceeded }),
  ),
  overflowMenuState: record('overflow_menu_state', (open: boolean) => ({ open })),
  footerLinkSelected: record('footer_link_selected', (footer_id: string) => ({ footer_id })),
  termsAndConditionStart: record('terms_and_condition_start'),
  onBoardingStart: record('onboarding_start', () => ({ isDisplayed: true })),
  onboardingUserInteraction: record('onboarding_action', (data: object) => data),
  onboardingLinkInteraction: record('onboarding_link', (data: object) => data),
  onboardingSlide: record('onboarding_current_slide', (data: object) => data),
  userAction: record('user_action', (data: UserAction) => data),
  error: record('mobile_dockyra_error', (error: unknown) => ({ error })),
  closed: record('app_close', (data: { output: string | undefined }) => data),
  checkForAppUpdate: record('check_for_update', (data: { updateAvailable: boolean }) => data),
  appUpdateDecision: record('update_prompt', (data: { action: string }) => data),
  pushPermissionStatus: record('pushPermissionStatus', (value: unknown) => value as object),
  deviceHubAction: record('device_hub_action', (action: string, actionId?: string) => ({ actionId, action })),
  deviceHubAlerts: record('device_hub_alerts', (sections: readonly { type?: unknown }[]) => ({
    alerts: sections.map(({ type }) => type),
  })),
}

export type DockyraReporter = ReturnType<typeof createDockyraReporter>

/**
 * Writes the business records of the home screen. Its logger is the one that every journey started here is given, so all
 * their records carry the identifier of this run of the app, and whatever context is added on the way.
 */
export function createDockyraReporter() {
  const logger = apiRoot.api.logging.createLogger({ mobileDockyraApplicationSessionGuid: generateGuid() })
  return {
    logger,
    /** Has every record from now on name this installation. */
    init: (frameworkId?: string) => frameworkId && logger.addContext({ FrameworkId: frameworkId }),
    /** Has every record from now on name the running experiments. */
    addThirdPartyConfigurationContext: (contexts: LogContext) => logger.addContext(contexts),
    ...recordWriters(logger, records),
  }
}
