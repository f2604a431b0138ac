import { object, optional } from 'valibot'
import { documentContract } from '#shared'
import { captions, configurationDomainNames } from '../../toolkit/index.ts'

export const deviceAccessoriesDocument = documentContract(
  configurationDomainNames.deviceAccessories,
  object({ strings: optional(captions, {}) }),
)
