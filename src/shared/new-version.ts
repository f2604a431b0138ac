/**
 * What fails for no reason that the app knows calls `offer`: its code may have gone with its version. Whoever starts the app says
 * here how a new version is offered, where there is one.
 */
export const newVersion = {
  offer(): void {},
  /** What else the customer should know before they start it. */
  warning: () => '',
}
