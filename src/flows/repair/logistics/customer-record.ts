import type { CustomerInfo } from '#cloud'
import { record } from '../../toolkit/index.ts'

/** For whom a repair is made. */
export const customerRecord = record('customer_info', ({ address, contact }: Partial<CustomerInfo>) => ({
  ...(address && { address }),
  ...(contact && { contact }),
}))
