import type { AccessibilityOptions, IconDescriptor, Sent } from '#contracts'
import type { Translate } from '#engine'

/** A configured icon as views take it: its name for screen readers translated, out of the tab order unless told so. */
export function translateIconAccessibility(
  icon: IconDescriptor | undefined,
  tx?: Translate,
): Sent<IconDescriptor> | undefined {
  if (!icon) return undefined
  const { alt, tabIndex = -1, ariaHidden } = icon.accessibilityOptions ?? {}
  return { ...icon, accessibilityOptions: { alt: alt && tx ? tx(alt) : alt, tabIndex, ariaHidden } }
}

/** Configured accessibility options as views take them, texts translated. */
export function translateAccessibilityOptions(
  options: AccessibilityOptions | undefined,
  tx?: Translate,
): Sent<AccessibilityOptions> | undefined {
  if (!options) return undefined
  const text = (key: string | undefined) => (key && tx ? tx(key) : key)
  return {
    alt: text(options.alt),
    tabIndex: options.tabIndex ?? -1,
    ariaHidden: options.ariaHidden,
    ariaHaspopup: options.ariaHaspopup,
    ariaLabel: text(options.ariaLabel),
    ariaLabelledby: text(options.ariaLabelledby),
    ariaDescribedby: text(options.ariaDescribedby),
    captionTabIndex: options.captionTabIndex ?? -1,
    captionAriaLabel: text(options.captionAriaLabel),
    role: text(options.role),
  }
}
