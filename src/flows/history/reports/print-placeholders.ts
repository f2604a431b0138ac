import { formatDate, isRecord } from '#shared'
import type { PrintTemplateParam } from './print-document.ts'

/** What stands in a place of a template. */
export interface PrintedValue {
  name: string
  value: string
}

/**
 * Finds what fills the places of a template, such as `${answers[\d+]:kind.text}$`: the last name is looked for in the whole
 * record, at a path that holds the others. Behind a colon stands a field by which `where` chooses among records.
 */
export function resolvePrintPlaceholders({
  params,
  input,
  html,
}: {
  params: readonly PrintTemplateParam[]
  input: object
  html: string
}): PrintedValue[] {
  const names = new Set([...html.matchAll(/\$\{([\w.+\\[\]:'"]+)\}/g)].map(([, name = '']) => name))
  const placed = [...names].map(name => {
    const own = params.filter(param => param.name === name)
    const found = findValue(input, name, own[0]?.where ?? {})
    return {
      name,
      value: printedValue(
        found,
        own.find(({ value, handler }) => value !== undefined || handler),
      ),
    }
  })
  const others = params.filter(({ name }) => !names.has(name))
  return [...placed, ...others.map(({ name, value = '' }) => ({ name, value }))]
}

/** Fills the places. A value stays the text that it is, whatever it looks like. */
export function substitutePrintPlaceholders(html: string, values: readonly PrintedValue[]): string {
  const known = new Map(values.map(({ name, value }) => [name, value]))
  return html.replace(/\$\{([^{}]*)\}\$?/g, (place, name: string) => {
    const value = known.get(name)
    return value === undefined ? place : encodeText(value)
  })
}

function encodeText(text: string): string {
  return text.replace(/[<>&"']/g, character => `&#${character.charCodeAt(0)};`)
}

function findValue(input: object, name: string, where: Record<string, unknown>): string {
  const filters = [...name.matchAll(/([\w\\+[\]]+):(\w+)/g)].map(([, segment = '', field = '']) => ({
    segment: pathPattern(segment),
    field,
  }))
  const path = name.replace(/:\w+/g, '')
  const wanted = pathPattern(path)
  const key = path.split('.').at(-1)
  const isLeftOut = (record: Record<string, unknown>, at: string) =>
    filters.some(
      ({ segment, field }) =>
        segment?.test(at.split('.').at(-1) ?? '') && where[field] !== undefined && where[field] !== record[field],
    )
  const value = firstValue(input, '$')
  return value === undefined || value === null ? '' : String(value)

  function firstValue(record: unknown, at: string): unknown {
    if (!isRecord(record) || isLeftOut(record, at)) return undefined
    for (const [name, value] of Object.entries(record)) {
      const below = `${at}.${name}`
      if (name === key && wanted?.test(below)) return value
      const found = Array.isArray(value) ? firstOfList(value, below) : firstValue(value, below)
      if (found !== undefined) return found
    }
    return undefined
  }

  function firstOfList(list: unknown[], at: string): unknown {
    for (const [index, item] of list.entries()) {
      const below = `${at}[${index}]`
      const found = Array.isArray(item) ? firstOfList(item, below) : firstValue(item, below)
      if (found !== undefined) return found
    }
    return undefined
  }
}

/** A path in which `\d+` stands for any number, and dots and brackets for themselves. One that can't be read finds nothing. */
function pathPattern(path: string): RegExp | undefined {
  try {
    return new RegExp(path.replace(/[.[\]]/g, '\\$&'))
  } catch {
    return undefined
  }
}

type Handler = NonNullable<PrintTemplateParam['handler']>

/** How found values are written. */
const printHandlers: Partial<Record<string, (found: string, handler: Handler) => string | undefined>> = {
  optionsByValue: (found, { options }) => options?.find(({ whereValueIs }) => whereValueIs === found)?.caption,
  momentFormat: (found, { format = '' }) => formatDate(found, format),
  stringFormat: (found, { format = '' }) => format.replaceAll('{0}', () => found),
}

function printedValue(found: string, param: PrintTemplateParam | undefined): string {
  if (!param) return found
  const { handler, value } = param
  if (!found || !handler) return value ?? found
  const write = printHandlers[handler.type]
  return write ? (write(found, handler) ?? '') : (value ?? '')
}
