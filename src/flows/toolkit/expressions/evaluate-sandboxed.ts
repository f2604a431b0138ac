import { openObject, openValue } from './members.ts'
import { parse } from './parser.ts'

const dynamicImport = /\bimport\s*(?:\(|\/\*|\/\/|<!--|-->)/

/**
 * Runs a piece of configured logic, the body of a function, which sees the names of the scope and `Object`, nothing
 * else. A failure while it runs answers nothing, or is thrown where `swallow` is false; code that can't be read is
 * always thrown.
 *
 *     evaluateSandboxed('return (value > 79)', { value: 80 })
 */
export function evaluateSandboxed(code: string, scope: object = {}, swallow = true): unknown {
  if (dynamicImport.test(code)) throw new Error('Dynamic imports are blocked')
  const run = parse(code)
  if ('console' in scope) throw new Error('Do not allow console in sandbox')

  const copies = new Map<object, object>()
  const names = new Map<string, unknown>([['Object', openObject]])
  const readsWholeScope = /\b(?:globalThis|window)\b/.test(code)
  for (const [name, value] of Object.entries(scope)) {
    // Scopes are large, and most code reads one or two of their names.
    if (readsWholeScope || code.includes(name)) names.set(name, openValue(value, copies))
  }
  const wholeScope = Object.freeze(Object.fromEntries(names))
  for (const name of ['globalThis', 'window']) if (!names.has(name)) names.set(name, wholeScope)

  try {
    return run({ names })
  } catch (error) {
    if (swallow) return undefined
    throw error
  }
}

/**
 * Template values for `tx` that make every placeholder of the caption an expression over the values, such as
 * `${value ? 'On' : 'Off'}$`. A placeholder that can't be read stays empty.
 */
export function createTemplateScope(values: object): object {
  return new Proxy(
    {},
    {
      get(_, name) {
        if (typeof name === 'symbol') return undefined
        try {
          return evaluateSandboxed(`return (${name})`, values)
        } catch {
          return undefined
        }
      },
    },
  )
}
