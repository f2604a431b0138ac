/** One piece of a page that a configuration document describes as a whole. */
export interface ElementDescriptor {
  /** "Typography", "Button", "Link", "Icon", "IconButton", "ScannableCode" or "Checkbox". */
  type: string
  id?: string | undefined
  /** The tile whose action a press runs, in views that have tiles. */
  tileId?: string | undefined
  /** Settings of the control, its text among them. */
  props?: { dangerouslySetInnerHTML?: { __html: string } | undefined; [setting: string]: unknown } | undefined
  /** Settings of a checkbox's label. */
  typographyProps?: Record<string, unknown> | undefined
  /** Its place among the others. */
  order?: number | undefined
  /** A press ends the view. */
  doneAction?: unknown
  /** What a press tells the flow. */
  flowAction?: unknown
}
