import { object, optional } from 'valibot'
import { documentContract } from '#shared'
import { captions } from '../../toolkit/index.ts'

export const deviceAccessoriesDocument = documentContract(
  'flows/shared/deviceAccessories',
  object({ strings: optional(captions, {}) }),
)
