import { parse } from 'valibot'
import { type DocumentContract, isRecord } from '#shared'

const modules = import.meta.glob<object>(['../../**/*-document.ts', '../prompts/error-prompt.ts'], { eager: true })
const contracts = Object.values(modules)
  .flatMap(module => Object.values(module))
  .filter((each): each is DocumentContract<unknown> => isRecord(each) && 'schema' in each)

/**
 * Holds a document against the contracts of all who read it, and answers how many they are. While the app runs, a wrong
 * detail is merely left out.
 */
export function checkDocument(name: string, document: unknown): number {
  const own = contracts.filter(each => each.name === name)
  for (const { schema } of own) parse(schema, document)
  return own.length
}
