const wordsOf = (text: string) =>
  text
    .toLowerCase()
    .replace(/[-'’]/g, '')
    .match(/[\p{L}\d]+/gu) ?? []

/** The items that have most of what was typed. Hyphens don't count, words may go on, and one letter of each may be wrong. */
export function findByWords<Item>(items: readonly Item[], typed: string, textOf: (item: Item) => string): Item[] {
  const looked = [...new Set(wordsOf(typed))]
  // Long words tell more than short ones.
  const scores = items.map(item => {
    const words = wordsOf(textOf(item))
    return looked.filter(each => words.some(word => isAlike(each, word))).reduce((sum, { length }) => sum + length, 0)
  })
  const best = Math.max(...scores)
  return best > 2 ? items.filter((_, place) => scores[place] === best) : []
}

function isAlike(typed: string, word: string): boolean {
  if (word.startsWith(typed)) return true
  const differs = [...typed].findIndex((letter, place) => letter !== word[place])
  if (typed.length < 4 || differs === 0) return false
  const rest = typed.slice(differs + 1)
  const isWrongOrTooMany = [differs + 1, differs].some(place => word.slice(place).startsWith(rest))
  return isWrongOrTooMany || word.slice(differs + 1).startsWith(typed.slice(differs))
}
