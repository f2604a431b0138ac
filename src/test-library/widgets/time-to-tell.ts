/** How long a phone may keep to itself what a test needs to know, in milliseconds. */
export const timeToTell = 15_000
