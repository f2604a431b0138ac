import { type DocumentContract, refuseMisread, warnOnce } from '#shared'
import { findVariant } from './variants.ts'

/** As `findVariant`, for journeys that run without one, too. The console says that it isn't there. */
export function findVariantOrWarn<Variant extends { id: string; misread?: string }>(
  { name }: DocumentContract<unknown>,
  document: { variants: Variant[] },
  id?: string,
): Variant | undefined {
  const isNamed = (variant: Variant) => typeof variant.id === 'string'
  const variant = findVariant({ variants: document.variants.filter(isNamed) }, id)
  // One that doesn't say which it is may be it.
  const meant = variant ?? (id ? document.variants.find(each => !isNamed(each)) : undefined)
  if (meant) refuseMisread(name, meant)
  const others = document.variants.map(each => each.id).join(', ') || 'none'
  if (id && !variant) warnOnce(`The configuration "${name}" has no variant "${id}". There are: ${others}`)
  return variant
}
