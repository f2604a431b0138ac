import { spend } from './limits.ts'

/** A piece of a pattern: an escape, a class, what opens or closes a group, a choice, a repetition, or a character. */
const pieces =
  /\\[\s\S]|\[(?:\\[\s\S]|[^\]\\])*\]|\((?:\?(?:<?[=!]|:|<[^>]*>))?|\)|[*+?]\??|\{\d+(?:,\d*)?\}\??|[\s\S]/g

/**
 * How many parts of the pattern vary in length or kind. One that repeats such a part, as `(a+)+` does, is refused: on some
 * texts it would search for years.
 */
function countVariations({ source }: RegExp): number {
  let count = 0
  let closedGroupVaries = false
  const countsBefore: number[] = []
  for (const [piece] of source.matchAll(pieces)) {
    const repeats = /^(?:[*+]|\{\d)/.test(piece)
    if (repeats && closedGroupVaries) throw new SyntaxError(`The pattern repeats what varies by itself: ${source}`)
    if (/^(?:[*+?|]|\{\d+,)/.test(piece)) count++
    if (piece.startsWith('(')) countsBefore.push(count)
    closedGroupVaries = piece === ')' && count > (countsBefore.pop() ?? count)
  }
  return count
}

/** Pays for a search before it begins, by the number of ways in which the pattern might be laid over the text. */
export function paySearch(pattern: RegExp, values: unknown[]): void {
  const variations = countVariations(pattern)
  for (const value of values) {
    if (value instanceof RegExp || typeof value === 'function') continue
    // The text of a record or a list may have any length.
    if (Object(value) === value) throw new TypeError('A pattern searches texts alone')
    const { length } = String(value)
    let ways = length
    for (let n = 1; n <= variations; n++) ways *= (length + n) / (n + 1)
    spend(ways / 10)
  }
}
