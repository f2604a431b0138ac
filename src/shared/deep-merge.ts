import { isRecord } from './is-record.ts'

/** Members that would reach a prototype instead of the record itself. */
const unsafeKeys = new Set(['__proto__', 'constructor', 'prototype'])

/**
 * Merges the second tree into the first, which changes and is returned. Records merge member by member, lists
 * position by position; an absent value leaves what the first tree holds, any other value replaces it. The second
 * tree is never changed, and no part of it ends up in the first by reference.
 */
export function deepMerge<T>(target: T, source: unknown): T {
  if (source === undefined) return target
  if (Array.isArray(source)) {
    const list: unknown[] = Array.isArray(target) ? target : []
    source.forEach((item, position) => {
      list[position] = deepMerge(list[position], item)
    })
    return list as T
  }
  if (isRecord(source)) {
    const record: Record<string, unknown> = isRecord(target) ? target : {}
    for (const [key, value] of Object.entries(source)) {
      if (!unsafeKeys.has(key) && value !== undefined) record[key] = deepMerge(record[key], value)
    }
    return record as T
  }
  return source as T
}
