/** Below 0 where the first version is the older one, above where it is the newer one: `versionCompare('9.1', '10')`. */
export function versionCompare(first: unknown, second: unknown): number {
  return String(first).localeCompare(String(second), 'en', { numeric: true })
}
