/** The rows of a CSV text, each by the names in its first row. Quoted cells may hold commas, line breaks and doubled quotes. */
export function readCsv(text: string): Record<string, string>[] {
  const rows: string[][] = [[]]
  for (const [, quoted, plain = '', end] of text.matchAll(/(?:"((?:[^"]|"")*)"|([^,\r\n]*))(,|\r?\n|$)/g)) {
    rows.at(-1)?.push(quoted?.replaceAll('""', '"') ?? plain)
    if (!end) break
    if (end !== ',') rows.push([])
  }
  const [names = [], ...cells] = rows.filter(row => row.some(Boolean))
  return cells.map(row => Object.fromEntries(names.map((name, index) => [name.trim(), row[index] ?? ''])))
}
