/** An icon as configuration documents and view inputs name it. */
export interface IconDescriptor {
  /** A glyph name, an image address or inlined SVG, or the text of an animation, as `iconType` says. */
  icon: string
  iconType?: 'material' | 'uri' | 'tsx'
  accessibilityOptions?: AccessibilityOptions | undefined
}

/** How assistive technology meets an element. */
export interface AccessibilityOptions {
  alt?: string | undefined
  ariaHidden?: boolean | undefined
  ariaHaspopup?: boolean | undefined
  ariaLabel?: string | undefined
  ariaLabelledby?: string | undefined
  ariaDescribedby?: string | undefined
  role?: string | undefined
  tabIndex?: number | undefined
  captionTabIndex?: number | undefined
  captionAriaLabel?: string | undefined
}
