import { debugLog } from '../debug-log.ts'
import { paid, withinLimits } from './limits.ts'
import { openObject, openValue } from './members.ts'
import { parse, type Run } from './parser.ts'

const log = debugLog('qor:expressions')

const dynamicImport = /\bimport\s*(?:\(|\/\*|\/\/|<!--|-->)/
const longestCode = 10_000

/** Code that was read lately. Lists and live values judge by the same few expressions again and again. */
const readCode = new Map<string, Run>()
const mostReadCode = 500

/**
 * Runs a piece of configured logic, the body of a function, which sees the names of the scope and `Object`, nothing
 * else. A failure while it runs answers nothing, or is thrown where `swallow` is false; code that can't be read is
 * always thrown.
 *
 *     evaluateSandboxed('return (value > 79)', { value: 80 })
 */
export function evaluateSandboxed(code: string, scope: object = {}, swallow = true): unknown {
  const run = read(code)
  if ('console' in scope) throw new Error('Do not allow console in sandbox')
  try {
    return withinLimits(() => run({ names: openScope(code, scope) }))
  } catch (error) {
    if (swallow) return undefined
    throw error
  }
}

/**
 * The value of a configured expression over these names. One that can't be read or fails has none, so that it takes nothing
 * else along.
 *
 *     evaluateExpression('(value.free / value.total) * 100', { value })
 */
export function evaluateExpression(expression: string, scope?: object): unknown {
  return valueOrNothing(expression, () => evaluateSandboxed(`return (${expression}\n)`, scope, false))
}

/** Whether a configured condition is met. A missing one is, one that can't be read is not. */
export function conditionHolds(condition: string | undefined, scope?: object): boolean {
  return condition === undefined || Boolean(evaluateExpression(condition, scope))
}

/**
 * Template values for `tx` that make every placeholder of the caption an expression over the values, such as
 * `${value ? 'On' : 'Off'}$`. A placeholder that can't be read stays empty.
 */
export function createTemplateScope(values: object): object {
  return new Proxy({}, { get: (_, name) => (typeof name === 'symbol' ? undefined : expressionText(name, values)) })
}

/** The text is made here, since what an expression answers may compute its own. */
function expressionText(expression: string, values: object): string | undefined {
  const value = evaluateExpression(expression, values)
  return valueOrNothing(expression, () => withinLimits(() => String(paid(value ?? ''))))
}

function valueOrNothing<Value>(expression: string, evaluate: () => Value): Value | undefined {
  try {
    return evaluate()
  } catch (error) {
    log('%s: %O', expression, error)
    return undefined
  }
}

function read(code: string): Run {
  const known = readCode.get(code)
  if (known) return known
  if (dynamicImport.test(code)) throw new SyntaxError('Dynamic imports are blocked')
  if (code.length > longestCode) throw new SyntaxError('The code is too long')
  const run = parse(code)
  const [oldest = ''] = readCode.keys()
  if (readCode.size >= mostReadCode) readCode.delete(oldest)
  readCode.set(code, run)
  return run
}

function openScope(code: string, scope: object): Map<string, unknown> {
  const copies = new Map<object, object>()
  const names = new Map<string, unknown>([['Object', openObject]])
  const readsWholeScope = /\b(?:globalThis|window)\b/.test(code)
  for (const [name, value] of Object.entries(scope)) {
    // Scopes are large, and most code reads one or two of their names.
    if (readsWholeScope || code.includes(name)) names.set(name, openValue(value, Object.freeze, copies))
  }
  const wholeScope = Object.freeze(Object.fromEntries(names))
  for (const name of ['globalThis', 'window']) if (!names.has(name)) names.set(name, wholeScope)
  return names
}

/**
 * The value of an expression over these names alone. A text that uses any other name has none: it may be a plain word, such as
 * an id.
 */
export function evaluateKnownNames(expression: string, scope: object): unknown {
  return valueOrNothing(expression, () => runKnownNames(expression, scope))
}

/** The value of an expression that sees what `evaluateSandboxed` shows it. Any other name is a `ReferenceError`. */
export function evaluateStrictly(expression: string, scope: object): unknown {
  return runKnownNames(expression, scope, ['Object', 'globalThis', 'window'])
}

function runKnownNames(expression: string, scope: object, more: readonly string[] = []): unknown {
  const run = read(`return (${expression}\n)`)
  const known = { undefined, ...scope }
  const names = [...openScope(expression, known)].filter(([name]) => Object.hasOwn(known, name) || more.includes(name))
  return withinLimits(() => run({ names: new KnownNames(names) }))
}

/** Names are looked for here last. */
class KnownNames extends Map<string, unknown> {
  override has(name: string): boolean {
    if (super.has(name)) return true
    throw new ReferenceError(`Nothing is called "${name}"`)
  }
}
