import { array, type InferOutput, object, optional, string, union } from 'valibot'
import { documentContract } from '#shared'
import { captions, configurationDomainNames, flag, iconDescriptor, text } from '../../toolkit/index.ts'

const apnSetting = object({
  type: optional(union([string(), array(string())])),
  apn: text,
  mmsc: text,
  mmsproxy: text,
})
export type ApnSetting = InferOutput<typeof apnSetting>

/** Whether a phone without a connection is helped at the start, and with which words. */
export const connectivityDocument = documentContract(
  configurationDomainNames.connectivityTroubleshooting,
  object({
    shouldRunFlow: flag,
    strings: captions,
    /** The carrier's access points; without any, every phone's own will do. */
    apnSettings: optional(array(apnSetting)),
    connectivityCategoryIcons: optional(
      object({ iconNoConnectivity: optional(iconDescriptor), iconAirplaneEnabled: optional(iconDescriptor) }),
    ),
  }),
)
export type ConnectivityDocument = InferOutput<typeof connectivityDocument.schema>
