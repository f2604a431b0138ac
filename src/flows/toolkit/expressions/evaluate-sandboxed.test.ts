import { expect, test } from 'vitest'
import { viewInterfaces } from '#contracts'
import { LocalTransport, Tidewell } from '#engine'
import { createTemplateScope, evaluateSandboxed } from './evaluate-sandboxed.ts'

const evaluate = (expression: string, scope = {}) => evaluateSandboxed(`return (${expression});`, scope, false)

test.each([
  ['value > 79', { value: 80 }, true],
  ['value > 79', {}, false],
  ['(value >= 35) && (value <= 44)', { value: 45 }, false],
  ['value.free / value.total * 100', { value: { free: 1, total: 4 } }, 25],
  ['((value.free / value.total) * 100).toFixed(0)', { value: { free: 1, total: 3 } }, '33'],
  ["os !== 'ios' ? -1 + 2 ** 3 ** 2 : 'no'", { os: 'android' }, 511],
  ["!value && typeof value === 'undefined'", {}, true],
  ["deviceInfo.OS.toLowerCase() === 'ios'", { deviceInfo: { OS: 'iOS' } }, true],
  ["name.replace(/[^a-z/]+/gi, '_') + `-${list[1]?.id ?? 'none'}-`", { name: 'a 1/b', list: [{}] }, 'a_/b-none-'],
  ["permissions.map(({ title: t, x = 1 }, i) => t + x + i).join(', ')", { permissions: [{ title: 'A' }] }, 'A10'],
  ['Array.isArray(value) ? [...value, 3].length : new Date(0).getTime()', { value: [1], Array, Date }, 2],
  ['new Date(value).toISOString()', { value: 0, Date }, '1970-01-01T00:00:00.000Z'],
  ['Math.max(...value)', { value: [1, 5, 3], Math }, 5],
  ['Object.keys(window).includes("value") && globalThis.value', { value: 7 }, 7],
  ['value?.a.b.c(value.a.b)', {}, undefined],
  ["{ a: 1, 'b': [2], [value]: 3, value }", { value: 'c' }, { a: 1, b: [2], c: 3, value: 'c' }],
  ["'\\u0041\\'' // the end", {}, "A'"],
])('%s', (expression, scope, result) => {
  expect(evaluateSandboxed(`return (${expression}\n)`, scope, false)).toEqual(result)
})

test('a body may declare, choose and return early', () => {
  const body = `(({ free }) => {
    const percent = (part, whole = 200) => part / whole * 100
    let label = 'low'
    if (percent(free) > 20) { label = 'fine' } else if (free) return 'empty'
    return label + ' ' + missing
  })(value)`
  expect(evaluate(body, { value: { free: 100 } })).toBe('fine undefined')
  expect(evaluate(body, { value: { free: 1 } })).toBe('empty')
})

test.each([
  'Object.constructor("return 1")()',
  '(() => 1).constructor("return 1")()',
  '"".constructor.constructor("return 1")()',
  'value["const" + "ructor"]',
  'value[["constructor"]]',
  'value[{ toString: () => "__proto__" }]',
  '(({ constructor: c }) => c)(value)',
  '(({ "constructor": c }) => c)(value)',
  '({ __proto__: value })',
  'Array.prototype.map',
  "({ ...Object.fromEntries([['__proto__', Array]]) }).from([1])",
  'Object.getPrototypeOf(value)',
  'Date.now.call(1)',
  'Object.assign(value, { x: 2 })',
  'value.x = 5',
  'value.list.push(5)',
  'Date.now = 5',
])('refuses %s', expression => {
  const value = { x: 1, list: [1] }
  expect(() => evaluate(expression, { value, Array, Date, Object })).toThrow(TypeError)
  expect(value).toEqual({ x: 1, list: [1] })
})

test('failures while running are swallowed, all others reach the caller', () => {
  expect(evaluateSandboxed('return Math.max(1, 2)')).toBeUndefined()
  expect(() => evaluateSandboxed('return Math.max(1, 2)', {}, false)).toThrow()
  expect(evaluateSandboxed('important = 5; return important')).toBeUndefined()
  expect(evaluateSandboxed('value = 5; return value', { value: 1 })).toBe(5)
  for (const code of ['return (', 'return 5 apples', 'return 30s', 'return a b', 'for (;;) {}', 'return `a${1`'])
    expect(() => evaluateSandboxed(code)).toThrow(SyntaxError)
  expect(() => evaluateSandboxed('return import("x")')).toThrow('Dynamic imports are blocked')
  expect(() => evaluateSandboxed('return 1', { console })).toThrow('Do not allow console in sandbox')
})

test('captions compute their placeholders, also from other captions', async () => {
  const engine = new Tidewell({ transport: new LocalTransport(), views: viewInterfaces })
  await engine.start(async ({ tx, strings, language }) => {
    strings({
      english: { state: "It is ${value ? 'On' : 'Off'}$${not readable}$.", list: '${items.map(i => i.title).join()}$' },
    })
    language('english')
    expect(String(tx('state', createTemplateScope({ value: true })))).toBe('It is On.')
    const items = [{ title: tx('state', createTemplateScope({})) }, { title: 'x' }]
    expect(String(tx('list', createTemplateScope({ items })))).toBe('It is Off.,x')
  })
})
