import { array, type InferOutput, number, object, optional, string } from 'valibot'
import { documentContract } from '#shared'
import { captions, configurationDomainNames, iconDescriptor } from '../../toolkit/index.ts'

const colour = optional(string(), 'currentColor')

export const storageOptimizationDocument = documentContract(
  configurationDomainNames.storageOptimization,
  object({
    strings: captions,
    requiredPermissions: optional(array(string()), []),
    /** The days after which an app counts as unused. */
    recentAppUsageThreshold: optional(number()),
    /** Of each kind of content, as a part of the whole and in its list. */
    thumbnailColors: object({
      audio: colour,
      documents: colour,
      image: colour,
      temporary: colour,
      video: colour,
      other: colour,
      unusedApps: colour,
      usedApps: colour,
    }),
    storageIcons: optional(object({ closeButtonIcon: optional(iconDescriptor) }), {}),
  }),
)

export type StorageOptimizationDocument = InferOutput<typeof storageOptimizationDocument.schema>
