/** A code in groups that are easy to read out. No group is left with a single digit, so the last may have four. */
export function formatCode(code: string): string {
  const runs = code.match(/\d+/g) ?? []
  return runs.flatMap(run => run.match(/\d{3}(?=\d{2})|\d+/g) ?? []).join('-')
}
