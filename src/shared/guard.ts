import {
  array,
  type GenericSchema,
  getDotPath,
  type InferOutput,
  lazy,
  type ObjectEntries,
  type ObjectSchema,
  object,
  optional,
  pipe,
  safeParse,
  string,
  transform,
  unknown,
} from 'valibot'
import { DocumentError } from './document.ts'
import { findStrangers, overhear } from './document-slips.ts'
import { isRecord } from './is-record.ts'

/**
 * A record that something hangs on, such as whether a phone passes. Texts and looks that are wrong are left out of it as anywhere.
 * With a wrong rule it stays as it was written, and `misread` says why: whoever goes by it must not take it as passed.
 */
export function guard<Entries extends ObjectEntries>(entries: Entries, rules: ObjectEntries) {
  const others = Object.fromEntries(Object.entries(entries).filter(([name]) => !Object.hasOwn(rules, name)))
  const readable = lazy(input => {
    const misread = findMisread(object(rules), input, object(entries))
    return object({ ...(misread ? others : entries), misread: optional(string(), misread) })
  })
  const schema = pipe(
    unknown(),
    transform(input => (isRecord(input) ? input : {})),
    readable,
  )
  return schema as GenericSchema<unknown, InferOutput<ObjectSchema<Entries, undefined>> & { misread?: string }>
}

/** Why rules can't be read: one is wrong, or what nobody asks for in the `whole` record is probably one that is missing. */
function findMisread(rules: GenericSchema, written: unknown, whole: GenericSchema): string | undefined {
  // A member that is `null` says nothing, and is left out as anywhere.
  const issue = safeParse(rules, written).issues?.find(
    ({ input, path }) => input !== null || Array.isArray(path?.at(-1)?.input),
  )
  if (issue) return `${getDotPath(issue)}: ${issue.message}`
  const ruled = overhear(rules, written)
  const missing = [...ruled].flatMap(([record, { known }]) => known.filter(rule => !(rule in record)))
  for (const [record, { path, known }] of overhear(whole, written)) {
    if (known.length === 0) continue
    for (const [member, meant] of findStrangers(record, known, ruled.get(record)?.known ?? [])) {
      if (Array.isArray(record)) return `${path}${member}: a list stands in the place of a record`
      const rule = missing.includes(member) ? member : meant
      if (rule) return `${path}${member}: nobody reads it there, and ${rule} is missing`
    }
  }
  return undefined
}

/** A list of such records. What stands there in its place is taken for the only one. */
export function guardList<Guard>(guard: GenericSchema<unknown, Guard>) {
  return pipe(
    unknown(),
    transform(input => (Array.isArray(input) ? input : [input])),
    array(guard),
  )
}

/** Stops a journey that would go by a record of which a rule can't be read. */
export function refuseMisread(name: string, { id, misread }: { id: string; misread?: string }): void {
  if (misread) throw new DocumentError(name, id, misread)
}
