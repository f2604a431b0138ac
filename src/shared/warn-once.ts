const told = new Set<string>()

/** Names a slip in a document. That is read again and again, and the console says it once. */
export function warnOnce(slip: string): void {
  if (told.has(slip)) return
  told.add(slip)
  console.warn(slip)
}
