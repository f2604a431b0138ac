import { cloudEndpoint } from './endpoint.ts'

/** A catalogue of products. It knows televisions and the like; here it knows none. */
export const icecat = cloudEndpoint(
  `
  scalar GetProductInput
  type Query { getProduct(input: GetProductInput!): Product }
  type Product { featureGroups: [FeatureGroup!] }
  type FeatureGroup { Features: [FeatureValue!] }
  type FeatureValue { Feature: Feature Value: String }
  type Feature { ID: String }
`,
  { getProduct: () => null },
)
