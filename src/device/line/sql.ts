/**
 * A query in which each value stands as a literal of its own type, whatever it holds:
 *
 *     sql`SELECT * FROM phones WHERE maker = ${maker} AND cell = ${3}`
 */
export function sql(query: TemplateStringsArray, ...values: (string | number)[]): string {
  return String.raw({ raw: query }, ...values.map(literal))
}

function literal(value: string | number): string {
  if (typeof value === 'string') return `'${value.replaceAll("'", "''")}'`
  if (!Number.isSafeInteger(value)) throw new Error(`${value} is no whole number`)
  return String(value)
}
