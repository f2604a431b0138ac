import { packageVersion } from '#shared'
import { loadFlowEnvironment } from './history/flow-environment.ts'
import { configurationDomainNames as domains } from './toolkit/documents/domain-names.ts'

/** What a store's computer tells the clerk before the journey runs on the customer's phone. Texts are caption keys. */
export interface RetailExtensionInput {
  androidToggleUSBDebuggingInstruction: string
  androidAuthorizeMessageInstruction: string
  appleTrustMessageInstruction: string
  connectDeviceMessageIntroduction: string
  preloaderInformation: string
  /** The journey's configuration, and the version in which it is loaded. */
  applicationDomain: string
  version: string
  /** Systems whose phones need no agent of the store's for this journey. */
  noFramework?: { ios: boolean; android: boolean }
}

/** How a journey starts in a store. */
export interface StoreSettings {
  extensionInput: RetailExtensionInput
  /** Whether this start of the journey needs no phone at the store's computer. */
  bypassInit?(input: Record<string, unknown>): Promise<boolean>
}

/**
 * The journeys that a store's home screen can start, by flow name. Only what runs on a store's computer imports this file: the
 * app on the phone has no use for it.
 */
export const storeSettings: Readonly<Record<string, StoreSettings>> = {
  deviceCare: asks('device_care_retail', domains.deviceCare),
  redirect: {
    ...asks('redirect_retail', domains.redirect),
    bypassInit: async ({ zydExtensions }) => !zydExtensions,
  },
  diagnostics: asks('diagnostics_retail', domains.diagnostics),
  troubleshoot: asks('troubleshoot_retail', domains.troubleshoot),
  healthcheck: asks('healthcheck_retail', domains.healthcheck),
  eligibility: asks('eligibility_retail', domains.eligibility),
  tradein: asks('tradein_retail', domains.tradeIn, { preloaderInformation: 'tradeIn_retail_installing_android_agent' }),
  onBoarding: asks('on_boarding_retail', domains.onBoarding),
  devicetimeline: {
    ...asks('timeline_retail', domains.deviceTimeline),
    bypassInit: async ({ integrationContextId }) => {
      if (!integrationContextId) return false
      const { imei, msisdn } = await loadFlowEnvironment(String(integrationContextId))
      return Boolean(imei || msisdn)
    },
  },
  repairReturn: asks('repair_return_retail', domains.repairReturn, {
    androidAuthorizeMessageInstruction: 'repair_retail_authorize_android_agent',
  }),
  repairParts: asks('repair_parts_retail', domains.repairParts),
  submitDevice: asks('diagnostics_retail', domains.submitDevice),
  deviceEvaluation: asks('diagnostics_retail', domains.deviceEvaluation),
  extendedDeviceInfo: asks('edi_retail', domains.extendedDeviceInfo),
  imeiCollection: asks('edi_retail', domains.home),
  flash: asks('flash_retail', domains.flash, {
    androidAuthorizeMessageInstruction: 'repair_retail_authorize_android_agent',
    noFramework: { ios: true, android: true },
  }),
  wipe: asks('wipe', domains.wipe, {
    androidAuthorizeMessageInstruction: 'android_authorize_message_instruction',
    appleTrustMessageInstruction: 'apple_trust_message_instruction',
    connectDeviceMessageIntroduction: 'connect_device_message_introduction',
    preloaderInformation: 'preloader_information',
  }),
}

function asks(captions: string, applicationDomain: string, others: Partial<RetailExtensionInput> = {}): StoreSettings {
  return {
    extensionInput: {
      androidToggleUSBDebuggingInstruction: `${captions}_turn_usb_debugging_on`,
      androidAuthorizeMessageInstruction: `${captions}_authorize_android_agent`,
      appleTrustMessageInstruction: `${captions}_trust_ios_agent`,
      connectDeviceMessageIntroduction: `${captions}_connect_device_message`,
      preloaderInformation: `${captions}_installing_android_agent`,
      applicationDomain,
      version: packageVersion,
      ...others,
    },
  }
}
