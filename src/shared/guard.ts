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
import { isRecord } from './is-record.ts'
import { warnOnce } from './warn-once.ts'

/**
 * A record that something hangs on, such as whether a phone passes. Texts and looks that are wrong are left out of it as anywhere.
 * With a wrong rule it stays as it was written, and `misread` says why: whoever goes by it must not take it as passed. Members
 * that it doesn't know may be misspelt ones, so the log names them.
 */
export function guard<Entries extends ObjectEntries>(documentName: string, entries: Entries, rules: ObjectEntries) {
  const others = Object.fromEntries(Object.entries(entries).filter(([name]) => !Object.hasOwn(rules, name)))
  const readable = lazy(input => {
    const [issue] = safeParse(object(rules), input).issues ?? []
    if (issue) return object({ ...others, misread: optional(string(), `${getDotPath(issue)}: ${issue.message}`) })
    return pipe(
      object(entries),
      transform(known => {
        nameUnknown(`"${documentName}" has ${Object(input).id}`, input, known)
        return known
      }),
    )
  })
  const schema = pipe(
    unknown(),
    transform(input => (isRecord(input) ? input : {})),
    readable,
  )
  return schema as GenericSchema<unknown, InferOutput<ObjectSchema<Entries, undefined>> & { misread?: string }>
}

function nameUnknown(path: string, given: unknown, known: unknown): void {
  if (!given || typeof given !== 'object') return
  for (const [name, value] of Object.entries(given)) {
    const member = `${path}.${name}`
    if (Object.hasOwn(Object(known), name)) nameUnknown(member, value, Object(known)[name])
    else warnOnce(`The configuration ${member}, which the app doesn't know`)
  }
}

/** A list of such records. What stands there in its place is taken for the only one. */
export function guardList<Guard>(guard: GenericSchema<unknown, Guard>) {
  return optional(
    pipe(
      unknown(),
      transform(input => (Array.isArray(input) ? input : [input])),
      array(guard),
    ),
    [],
  )
}

/** Stops a journey that would go by a record of which a rule can't be read. */
export function refuseMisread(name: string, { id, misread }: { id: string; misread?: string }): void {
  if (misread) throw new DocumentError(name, id, misread)
}
