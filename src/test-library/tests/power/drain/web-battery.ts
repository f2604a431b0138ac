/** What a page knows of the battery by itself. */
export interface WebBattery extends EventTarget {
  charging: boolean
  /** From 0 to 1. */
  level: number
}

/** Nothing in browsers that keep it to themselves. */
export async function readWebBattery(): Promise<WebBattery | undefined> {
  return (navigator as { getBattery?(): Promise<WebBattery> }).getBattery?.()
}
