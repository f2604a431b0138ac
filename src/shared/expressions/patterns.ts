import { spend } from './limits.ts'

/** A piece of a pattern: an escape, a class, what opens or closes a group, a choice, a repetition, or a character. */
const pieces =
  /\\[\s\S]|\[(?:\\[\s\S]|[^\]\\])*\]|\((?:\?(?:<?[=!]|:|<[^>]*>))?|\)|[*+?]\??|\{\d+(?:,\d*)?\}\??|[\s\S]/g

/**
 * How many parts of the pattern repeat, and in how many ways its alternatives go together. One that repeats a part that varies by
 * itself, as `(a+)+` does, is refused: on some texts it would search for years.
 */
function countVariations({ source, flags }: RegExp) {
  if (flags.includes('v')) throw new SyntaxError(`Classes that hold texts can't be read: ${source}`)
  let repetitions = 0
  let choices = 1
  let group = { varies: false, alternatives: 1 }
  const outerGroups: (typeof group)[] = []
  let closedGroupVaries = false
  for (const [piece] of source.matchAll(pieces)) {
    const repeats = /^(?:[*+]|\{\d)/.test(piece)
    if (repeats && closedGroupVaries) throw new SyntaxError(`The pattern repeats what varies by itself: ${source}`)
    closedGroupVaries = false
    if (piece === '|') {
      group.alternatives++
      group.varies = true
    } else if (/^(?:[*+?]|\{\d+,)/.test(piece)) {
      repetitions++
      group.varies = true
    } else if (piece.startsWith('(')) {
      outerGroups.push(group)
      group = { varies: false, alternatives: 1 }
    } else if (piece === ')') {
      choices *= group.alternatives
      closedGroupVaries = group.varies
      const outer = outerGroups.pop() ?? group
      outer.varies ||= closedGroupVaries
      group = outer
    }
  }
  return { repetitions, choices: choices * group.alternatives }
}

/** Pays for a search before it begins, by the number of ways in which the pattern might be laid over the text. */
export function paySearch(pattern: RegExp, values: unknown[]): void {
  spend(pattern.source.length)
  const { repetitions, choices } = countVariations(pattern)
  for (const value of values) {
    if (value instanceof RegExp || typeof value === 'function') continue
    // The text of a record or a list may have any length.
    if (Object(value) === value) throw new TypeError('A pattern searches texts alone')
    const places = String(value).length + 1
    let ways = places
    for (let n = 1; n <= repetitions; n++) ways *= (places + n) / (n + 1)
    spend(choices * (10 + ways / 10))
  }
}
