import type { FlowProcedure } from '#engine'
import { formatDate, isRecord } from '#shared'

export enum ExtractionResult {
  Success,
  Failed,
  SuccessWithErrors,
}

/** Where each value is found, by the name that it gets. */
export type ExtractionMap = Record<string, Extraction>

interface Extraction {
  /** Such as "sessions[\\d+]:type.id": the ids of all sessions whose type is the one of the filter. */
  path: string
  filters?: Record<string, unknown>
  formatter?: { type: string; settings?: Record<string, unknown> }
}

interface Match {
  value: unknown
  /** 1 for the members of the record itself, one more for each record or entry around them. */
  level: number
  path: string
}

/** Reads named values out of a record of whatever form. The first that is found counts. */
export const objectExtractionFlow: FlowProcedure<
  { extractionMap: ExtractionMap; schemeLessInput: object },
  { result: ExtractionResult; extractedParams: Record<string, unknown> }
> = async ({ input }) => {
  const { extractionMap, schemeLessInput } = input
  const wanted = Object.entries(extractionMap)
  const found = wanted.flatMap(([name, { path, filters, formatter }]) => {
    const [match] = findPathValues(schemeLessInput, path, filters)
    const format = formatter && Object.hasOwn(extractionValueFormatters, formatter.type)
    const value = format
      ? extractionValueFormatters[formatter.type as keyof typeof extractionValueFormatters](
          (formatter.settings ?? {}) as never,
          match?.value,
        )
      : match?.value
    return value === undefined || value === null ? [] : [[name, value] as const]
  })
  const isComplete = found.length === wanted.length
  const result = isComplete
    ? ExtractionResult.Success
    : found.length > 0
      ? ExtractionResult.SuccessWithErrors
      : ExtractionResult.Failed
  return { result, extractedParams: Object.fromEntries(found) }
}

export const extractionValueFormatters = {
  optionsByValue: ({ options = [] }: { options?: { whereValueIs: unknown; caption: string }[] }, value: unknown) =>
    options.find(({ whereValueIs }) => whereValueIs === value)?.caption,
  momentFormat: ({ format = '' }: { format?: string }, value: unknown) =>
    formatDate(value as string, format) || undefined,
  stringFormat: ({ default: fallback, format = '' }: { default?: string; format?: string }, value: unknown) =>
    value ? format.replaceAll('{0}', () => String(value)) : fallback,
}

/** The path as a pattern that finds it as it is written. */
export function escapePathPattern(path: string): string {
  return path.replace(/[.[\]]/g, '\\$&')
}

/** Finds the values at every place that the path describes, in the order in which they stand. */
export function findPathValues(
  record: object,
  expression: string,
  filterValues: Record<string, unknown> = {},
): Match[] {
  const plain = escapePathPattern(expression.replace(/:\w+/g, ''))
  const wanted = new RegExp(plain)
  const key = expression.replace(/:\w+/g, '').split('.').at(-1)
  const filters = [...expression.matchAll(/([\w\\+[\]]+):(\w+)/g)].map(([, parent = '', name = '']) => ({
    parent: new RegExp(escapePathPattern(parent)),
    name,
  }))
  const matches: Match[] = []
  walk(record, '$', 1)
  return matches.filter(({ path }) => wanted.test(path)).map(match => ({ ...match, path: plain }))

  function walk(value: unknown, path: string, level: number): void {
    if (Array.isArray(value)) {
      for (const [index, entry] of value.entries()) {
        if (typeof entry === 'object') walk(entry, `${path}[${index}]`, level + 1)
      }
    } else if (isRecord(value) && !isLeftOut(value, path)) {
      for (const [name, member] of Object.entries(value)) {
        const place = `${path}.${name}`
        if (name === key) matches.push({ value: member, level, path: place })
        walk(member, place, Array.isArray(member) ? level : level + 1)
      }
    }
  }

  function isLeftOut(value: Record<string, unknown>, path: string): boolean {
    const place = path.split('.').at(-1) ?? ''
    return filters.some(
      ({ parent, name }) => filterValues[name] && parent.test(place) && value[name] !== filterValues[name],
    )
  }
}
