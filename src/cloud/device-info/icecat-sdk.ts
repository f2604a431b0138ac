import { query } from '../cloud-operation.ts'
import { cloudSdk } from '../cloud-sdk.ts'
import { text } from '../selection.ts'

/** What the Icecat catalogue says of products, by their makers and models. */
export const IcecatSdk = cloudSdk(
  { store: 'icecat' },
  {
    GetProduct: query('getProduct', {
      featureGroups: [{ Features: [{ Feature: { ID: text }, Value: text }] }],
    }).takes<{ make: string; model: string }>(),
  },
)
