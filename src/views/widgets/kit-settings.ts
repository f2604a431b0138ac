/** What configuration decides about a control of the kit: how it looks and feels, not what it is, holds or opens. */
const looks = new Set(
  (
    'align animation anchor color disableElevation disableFocusRipple disableGutters disableRipple disableTouchRipple ' +
    'divider edge elevation fontSize fullWidth gutterBottom labelPlacement margin maxWidth noWrap orientation position ' +
    'scrollButtons size spacing square textColor thickness underline variant'
  ).split(' '),
)

/** Of configured settings, those that a control of the kit can be given as they are. */
export function kitSettings(settings: Record<string, unknown>): Record<string, unknown> {
  const isLook = ([name, value]: [string, unknown]) => looks.has(name) && !(value instanceof Object)
  return Object.fromEntries(Object.entries(settings).filter(isLook))
}
