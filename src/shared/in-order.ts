/** The items by their `order`, lowest first. One without it counts as 0, and equals stay as they were given. */
export function inOrder<T extends { order?: number | undefined }>(items: readonly T[]): T[] {
  return [...items].sort((one, other) => (one.order ?? 0) - (other.order ?? 0))
}
