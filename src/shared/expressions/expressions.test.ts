/*
 * Checks the expression sandbox from outside: what expressions compute, what they are refused, and
 * that costly code comes to an end. The rows of a table share one assertion, so a new case is
 * mostly one more row. Errors while running reach the caller when the third argument of
 * `evaluateSandboxed` is `false`; by default they turn into undefined. Tests of refusals therefore
 * pass `false`, and tests of runaway code rely on the default.
 */
import { expect, test } from 'vitest'
import { conditionHolds, createTemplateScope, evaluateSandboxed } from './evaluate.ts'

/**
 * Passes `false`, so that an error fails the test instead of looking like an undefined result.
 */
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
  // The line break before the bracket matters: the last row ends in a `//` comment, which would
  // otherwise swallow the closing bracket.
  expect(evaluateSandboxed(`return (${expression}\n)`, scope, false)).toEqual(result)
})

test('a body may declare, choose and return early', () => {
  const body = `(({ free }) => {
    const percent = (part, whole = 200) => part / whole * 100
    let label = 'low'
    if (percent(free) > 20) { label = 'fine' } else if (free) return 'empty'
    return label + ' ' + missing
  })(value)`
  // 100 / 200 * 100 is 50, above 20, so the label changes. The unknown name `missing` joins the
  // text as "undefined".
  expect(evaluate(body, { value: { free: 100 } })).toBe('fine undefined')
  // 1 / 200 * 100 is 0.5, so the `else if` runs, and its `return` ends the whole function, not
  // just the branch.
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
  // Checked after the error too, since code could change the caller's value first and throw
  // afterwards.
  expect(value).toEqual({ x: 1, list: [1] })
})

test('failures while running are swallowed, all others reach the caller', () => {
  // No scope holds `Math`, so it is undefined, and reading `max` of it throws.
  expect(evaluateSandboxed('return Math.max(1, 2)')).toBeUndefined()
  expect(() => evaluateSandboxed('return Math.max(1, 2)', {}, false)).toThrow()
  // Setting a name that no scope holds does nothing. In the next line the scope holds `value`, so
  // there the new value stays.
  expect(evaluateSandboxed('important = 5; return important')).toBeUndefined()
  expect(evaluateSandboxed('value = 5; return value', { value: 1 })).toBe(5)
  // These fail while they are parsed, before anything runs, so the default that swallows errors
  // does not cover them.
  for (const code of ['return (', 'return 5 apples', 'return 30s', 'return a b', 'for (;;) {}', 'return `a${1`'])
    expect(() => evaluateSandboxed(code)).toThrow(SyntaxError)
  expect(() => evaluateSandboxed('return import("x")')).toThrow('Dynamic imports are blocked')
  expect(() => evaluateSandboxed('return 1', { console })).toThrow('Do not allow console in sandbox')
})

test('template values compute every name as an expression, and make its text at once', () => {
  const values = createTemplateScope({ value: true, title: { __tidewellTranslateable: true, toString: () => 'Off' } })
  const texts = [
    "value ? 'On' : 'Off'",
    '`It is ${title}`',
    'not readable',
    'missing',
    '({ toString: () => missing.x })',
  ]
  // Code that does not parse and a name without a value both give an empty text. The last record
  // throws when it is turned into text, which has to happen during the lookup and not later in the
  // template.
  expect(texts.map(text => Reflect.get(values, text))).toEqual(['On', 'It is Off', '', '', undefined])
})

test('a condition that is missing holds, one that is wrong does not', () => {
  // With 2 as the value, `value > 2` is plainly false, `value.a.b` throws because `value.a` is
  // undefined, and `value >` does not parse.
  const holds = [undefined, 'value > 1', 'value > 2', 'value.a.b', 'value >'].map(text =>
    conditionHolds(text, { value: 2 }),
  )
  expect(holds).toEqual([true, true, false, false, false])
})

test('what functions of the scope answer is a copy, and open to no more than the rest', () => {
  const live = { list: [1] }
  const scope = { live: () => live, getter: { of: () => Object } }
  // The push lands in the copy, which then has two items, while `live` keeps its one.
  expect(evaluate('live().list.push(5)', scope)).toBe(2)
  expect(live).toEqual({ list: [1] })
  expect(evaluate('getter.of().getPrototypeOf', scope)).toBeUndefined()
  // A `Set` does not show its items as properties, so its copy is an empty record, and
  // `Array.from` makes an empty list of that.
  expect(evaluate('Array.from(new Set([3, 1, 2])).sort().reverse()', { Array, Set })).toEqual([])
})

// Rows without a third entry expect undefined, the mark of a swallowed error. The first two must
// still give 1: every bracket could open parameters or a plain expression, and trying both at each
// of 60 levels would double the work each time.
test.each([
  ['nested brackets', `${'('.repeat(200)}1${')'.repeat(200)}`, 1],
  ['nested defaults', `${'(a = '.repeat(60)}1${')'.repeat(60)}`, 1],
  ['a pattern that repeats a repetition', `/^(a+)+$/.test('${'a'.repeat(40)}b')`],
  ['a pattern that repeats a choice', `'${'a'.repeat(40)}b'.match('^(a|a)*$')`],
  ['many repetitions in a row', `/${'a*'.repeat(12)}b/.test('${'a'.repeat(100)}')`],
  ['a pattern that is handed on', `['${'a'.repeat(40)}b'].some(/(a+)+$/.test, /(a+)+$/)`],
  ['a function that calls itself', '(f => f(f))(f => [f(f), f(f)])'],
  ['a growing text', `[1, 2, 3].map(() => 'a'.repeat(90000000))`],
  ['a huge list', 'Array.from({ length: 100000000 })'],
  ['a text in every place of another', `'a'.repeat(3000000).replace(/a/g, 'b'.repeat(170))`],
  ['a choice between nothing and nothing', `/${'(|)'.repeat(40)}b/.test('')`],
  ['a class that holds texts', `/${'[\\q{a|aa}]'.repeat(60)}b/v.test('${'a'.repeat(90)}')`],
  ['many short repetitions', `/${'a*'.repeat(4000)}b/.test('aaa')`],
  [
    'a list that holds itself many times over',
    `(list => { ${'list = [list, list];'.repeat(40)} return list.join() })([1])`,
  ],
  [
    'a text of such a list',
    `((lists, [first]) => lists.map((list, i) => { list[0] = list[1] = lists[i + 1] }) && first + '')(
      ...(lists => [lists, lists])(Array.from({ length: 40 }, () => [0, 0])))`,
  ],
  ['a text between many', `'a'.repeat(3000).split('').join('x'.repeat(170000))`],
])('%s can not hold up the app', (_, expression, value?: number) => {
  const start = performance.now()
  expect(evaluateSandboxed(`return (${expression})`, { Array })).toBe(value)
  expect(performance.now() - start).toBeLessThan(10_000)
})

test.each([
  ["'1234567'.replace(/\\B(?=(\\d{3})+(?!\\d))/g, ',')", '1,234,567'],
  ["'SM-G991B (2021)'.match(/^(\\w+)-(\\w+)\\s*(?:\\((\\d+)\\))?$/)[3]", '2021'],
  [
    `'Phone 29 from the back room'.match(/^(${Array.from({ length: 30 }, (_, n) => `Phone ${n}`).join('|')})\\b/)[1]`,
    'Phone 29',
  ],
  ["'a-b'.search('b') + 'a.b'.split('.').length", 4],
])('ordinary patterns work: %s', (expression, value) => {
  // Counterpart to the rows above: a lookahead, optional groups and thirty alternatives must still
  // fit into what a run may spend.
  expect(evaluate(expression)).toBe(value)
})
