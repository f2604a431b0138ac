import { type DocumentContract, DocumentError, deepMerge } from '#shared'

type Captions = Record<string, Record<string, string>>

/** The document's captions, with those that a deployment changes or adds. */
export function mergeDynamicStrings({
  strings,
  dynamicStrings,
}: {
  strings: Captions
  dynamicStrings?: Captions | undefined
}): Captions {
  return deepMerge(strings, dynamicStrings)
}

/** The version of a journey that the id names, whatever its letter case. */
export function findVariant<Variant extends { id: string }>(
  { variants }: { variants: Variant[] },
  id?: string,
): Variant | undefined {
  if (!id) return undefined
  return variants.find(variant => variant.id.toLowerCase() === id.toLowerCase())
}

/** As `findVariant`, for journeys that can't run without: the id must be exact, and an unknown one is an error. */
export function getVariantStrict<Variant extends { id: string }>(
  contract: DocumentContract<unknown>,
  { variants }: { variants: Variant[] },
  id?: string,
) {
  const variant = variants.find(each => each.id === id)
  if (variant) return variant
  throw unknownVariant(contract, { variants }, id)
}

/** The error of a journey that was started in a version which its document does not have. */
export function unknownVariant(
  { name }: DocumentContract<unknown>,
  { variants }: { variants: { id: string }[] },
  id?: string,
): DocumentError {
  return new DocumentError(
    name,
    'variants',
    `No Variant ${id}\n      available variants {${variants.map(each => each.id)}}`,
  )
}
