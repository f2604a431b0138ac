import { array, number, object, optional, record, string } from 'valibot'
import { documentContract } from '#shared'
import { captions, configurationDomainNames, iconDescriptor, promptConfig, text } from '../../toolkit/index.ts'

const icon = optional(iconDescriptor)

/** What certificates take from the configuration of the history. */
export const certificateContentDocument = documentContract(
  configurationDomainNames.deviceTimeline,
  object({
    strings: optional(captions, {}),
    icons: optional(
      object({
        wipe: optional(
          object({
            certified: icon,
            result: optional(object({ failure: icon, success: icon }), {}),
            bookmark: icon,
            logo: icon,
            diplomaStamp: icon,
            backgroundImage: icon,
          }),
          { result: {} },
        ),
      }),
      { wipe: { result: {} } },
    ),
    sections: optional(
      object({
        /** The facts of the phone that a certificate tells, with their captions. */
        deviceSectionCaptions: optional(record(string(), string()), {}),
      }),
      { deviceSectionCaptions: {} },
    ),
  }),
)

/** How a store gives out certificates. */
export const wipeCertificateDocument = documentContract(
  configurationDomainNames.webShare,
  object({
    strings: optional(captions, {}),
    /** By type: "imeiInput", "noTimeline" and "wipeNotCertified". */
    prompts: optional(array(promptConfig), []),
    inputParameters: optional(
      object({
        /** Phones erased from this day on are certified by the stricter rules. */
        wipeCertLevelLogicSwitchDate: text,
        /** How soon a phone has to be erased once more for the highest level. */
        wipeCertLevel3MaxTimelineDistanceMs: optional(number()),
      }),
      {},
    ),
  }),
)
