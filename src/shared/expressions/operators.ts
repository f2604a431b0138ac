import { memberName } from './members.ts'

interface Operator {
  /** How tightly it binds: of two operators the tighter one comes first. */
  binds: number
  /** What it makes of both sides. The language converts them, whatever they are. */
  apply?: (left: number, right: number) => unknown
  /** Whether the left side is the answer, so that the right one is left alone. */
  decides?: (left: unknown) => boolean
}

/** The operators that stand between two operands. */
export const operators = new Map<string, Operator>([
  ['??', { binds: 1, decides: left => left !== undefined && left !== null }],
  ['||', { binds: 2, decides: left => Boolean(left) }],
  ['&&', { binds: 3, decides: left => !left }],
  ['|', { binds: 4, apply: (left, right) => left | right }],
  ['^', { binds: 5, apply: (left, right) => left ^ right }],
  ['&', { binds: 6, apply: (left, right) => left & right }],
  // biome-ignore lint/suspicious/noDoubleEquals: the operator itself
  ['==', { binds: 7, apply: (left, right) => left == right }],
  // biome-ignore lint/suspicious/noDoubleEquals: the operator itself
  ['!=', { binds: 7, apply: (left, right) => left != right }],
  ['===', { binds: 7, apply: (left, right) => left === right }],
  ['!==', { binds: 7, apply: (left, right) => left !== right }],
  ['<', { binds: 8, apply: (left, right) => left < right }],
  ['>', { binds: 8, apply: (left, right) => left > right }],
  ['<=', { binds: 8, apply: (left, right) => left <= right }],
  ['>=', { binds: 8, apply: (left, right) => left >= right }],
  ['in', { binds: 8, apply: (left, right) => memberName(left) in Object(right) }],
  ['instanceof', { binds: 8, apply: (left, right) => Object(left) instanceof Object(right) }],
  ['<<', { binds: 9, apply: (left, right) => left << right }],
  ['>>', { binds: 9, apply: (left, right) => left >> right }],
  ['>>>', { binds: 9, apply: (left, right) => left >>> right }],
  ['+', { binds: 10, apply: (left, right) => left + right }],
  ['-', { binds: 10, apply: (left, right) => left - right }],
  ['*', { binds: 11, apply: (left, right) => left * right }],
  ['/', { binds: 11, apply: (left, right) => left / right }],
  ['%', { binds: 11, apply: (left, right) => left % right }],
  ['**', { binds: 12, apply: (left, right) => left ** right }],
])

/** The operators that stand before their operand. */
export const prefixes = new Map<string, (operand: unknown) => unknown>([
  ['!', operand => !operand],
  ['-', operand => -(operand as number)],
  ['+', operand => Number(operand)],
  ['~', operand => ~(operand as number)],
  ['typeof', operand => typeof operand],
  ['void', () => undefined],
])
