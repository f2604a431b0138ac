import { array, number, object, optional, string } from 'valibot'
import { documentContract } from '#shared'
import { captions, configurationDomainNames } from '../../toolkit/index.ts'

export const applicationManagementDocument = documentContract(
  configurationDomainNames.applicationManagement,
  object({
    strings: captions,
    requiredPermissions: optional(array(string()), []),
    /** The days after which an app counts as unused. */
    recentUsedThreshold: optional(number()),
  }),
)
