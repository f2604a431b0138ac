import { debugLog, warnOnce } from '#shared'

const log = debugLog('qor:flows:flash:roms')

/** How the first of two versions stands to the second. */
export enum OsVersionComparison {
  Lower = -1,
  Same = 0,
  Higher = 1,
}

/** Builds of which one is no build can't be told apart. */
const incomparable = -2

const dotted = /\d+(?:\.\d+)+/
const numbers = [dotted, /\d+/]
const loose = String.raw`\d+(?:\.\d+)*`
const pair = `${loose}/${loose}`
const withWords = String.raw`${pair}(?:\.[^\s\d.]+)*`
const withNumbers = String.raw`${withWords}(?:\.\d+)*`
const build = /([A-Z].[A-Z\d]{2}.)(\d{6})\.(\d{3})/
const slashAndBuild = new RegExp(String.raw`${loose}/(?:[A-Z].[A-Z\d]{2}.\d{6}\.\d{3}|[^\s.]*)`)
const slashAndFifthFromLast = new RegExp(`(${loose}/).+(.).{4}$`)
const pathAndLastThree = /^(.*[/\\]).+(.{3})$/
const slashAndLast = (count: number) => new RegExp(`(${loose}/).+(.{${count}})$`)

const whole = (...patterns: (string | RegExp)[]) => {
  const compiled = patterns.map(pattern => new RegExp(pattern))
  return (version: string) => regexCmp(version, compiled)?.[0] ?? ''
}
const captures = (pattern: RegExp) => (version: string) => regexCmp(version, [pattern])?.slice(1).join('') ?? ''

/** What of a version counts, by the name of a score type. Under any other name all versions are alike. */
const scoreTypes: Partial<Record<string, (version: string) => string>> = {
  UNTIL_SLASH_AND_SECOND_AND_THIRD_PARTS_IN_BUILD_NUMBER: version => {
    const slash = strpos(version, '/')
    const [, second = '', third = ''] = version.slice(slash + 1).split('.')
    return `${version.slice(0, slash)}/${second}${third}`
  },
  '<SAME>': version => version,
  '*': version => version,
  '<DIGITS_DOTS>': whole(...numbers),
  '<DIGITS_DOTS_SLASH>': whole(pair, ...numbers),
  '<DD_SLASH_DD_LEX_DD>': whole(withNumbers, withWords, pair, ...numbers),
  '<DD_SLASH_LEX>': whole(slashAndBuild),
  ...Object.fromEntries([3, 4, 5, 6, 7, 8].map(n => [`<DD_SLASH_LAST_${n}_LEX>`, captures(slashAndLast(n))])),
  '<DD_SLASH_LAST_5_ONLY_LEX>': captures(slashAndFifthFromLast),
  '<UNTIL_SLASH_LAST_3_LEX>': captures(pathAndLastThree),
  '<ALPHANUMERIC_DOTS>': whole(build),
}

/** The first match of the first pattern that matches. */
function regexCmp(text: string, patterns: RegExp[]): RegExpExecArray | undefined {
  for (const pattern of patterns) {
    const match = pattern.exec(text)
    if (match) return match
  }
  return undefined
}

function strpos(text: string, part: string, start = 0): number {
  const position = text.indexOf(part, start)
  if (position < 0) throw new Error(`Cannot find ${part} in ${text}`)
  return position
}

/** A score in four texts, of which the second and the last are numbers with dots. */
function createVersionTemplate(version: string): [string, string, string, string] {
  const [first = '', second = ''] = version.split('/')
  const number = dotted.exec(second)
  if (!number) return [first, '', '', '']
  const rest = second.slice(number.index + number[0].length + 1)
  const last = dotted.exec(rest)
  return last ? [first, number[0], rest.slice(0, Math.max(last.index - 1, 0)), last[0]] : [first, number[0], rest, '']
}

/** Compares numbers with dots part by part. Parts that begin with no digit are never equal. */
function cmpDigits(first: string, second: string): number {
  const [ones, others] = [first.split('.'), second.split('.')]
  for (let place = 0; place < Math.max(ones.length, others.length); place += 1) {
    const one = Number.parseInt(ones[place] ?? '0', 10)
    const other = Number.parseInt(others[place] ?? '0', 10)
    if (one !== other) return one > other ? OsVersionComparison.Higher : OsVersionComparison.Lower
  }
  return OsVersionComparison.Same
}

function cmpLex(first: string, second: string): number {
  if (first === second) return OsVersionComparison.Same
  return first > second ? OsVersionComparison.Higher : OsVersionComparison.Lower
}

function cmpScore(first: string, second: string): number {
  const [ones, others] = [first.split('/'), second.split('/')]
  const hasNumbers = (part = '') => dotted.test(part) && !build.test(part)
  const needsTemplate = [ones, others].some(parts => parts.length !== 2 || hasNumbers(parts[1]))
  const outcome = needsTemplate ? cmpTemplates(first, second) : cmpPairs(ones, others)
  return outcome ?? cmpLex(first, second)
}

/** Nothing comes where one of the two has not even the first of the texts. */
function cmpTemplates(first: string, second: string): number | undefined {
  const [ones, others] = [createVersionTemplate(first), createVersionTemplate(second)]
  if (!ones[0] || !others[0]) return undefined
  let outcome = cmpDigits(ones[0], others[0])
  for (const [place, compare] of [cmpDigits, cmpLex, cmpDigits].entries()) {
    const [one, other] = [ones[place + 1], others[place + 1]]
    if (outcome === OsVersionComparison.Same && one && other) outcome = compare(one, other)
  }
  return outcome
}

function cmpPairs(
  [number = '', text = '']: string[],
  [otherNumber = '', otherText = '']: string[],
): number | undefined {
  if (!number || !otherNumber) return undefined
  const outcome = cmpDigits(number, otherNumber)
  if (outcome !== OsVersionComparison.Same || !text || !otherText) return outcome
  if ([text, otherText].some(part => part.split('.').length !== 3)) return cmpLex(text, otherText)
  const [one, other] = [build.exec(text), build.exec(otherText)]
  if (!one || !other) return incomparable
  const [, kind = '', day = '', count = ''] = one
  const [, otherKind = '', otherDay = '', otherCount = ''] = other
  return cmpLex(kind, otherKind) || cmpLex(day + count, otherDay + otherCount)
}

function getScore({ scoreType, version }: { scoreType: string; version: string }): string {
  log('in get score- scoreType=%s version=%s', scoreType, version)
  const score = Object.hasOwn(scoreTypes, scoreType) ? scoreTypes[scoreType] : undefined
  if (score) return score(version)
  warnOnce(`There is no versionScoreMethod "${scoreType}". There are: ${Object.keys(scoreTypes).join(', ')}`)
  return scoreType
}

export const RomVersionComparer = {
  regexCmp,
  strpos,
  createVersionTemplate,
  cmpDigits,
  cmpLex,
  cmpScore,
  getScore,
}

/** Compares what counts of two versions, an `OsVersionComparison`. It is -2 for versions that can't be compared. */
export function compareRomVersions(first: string, second: string, scoreType: string): number {
  return cmpScore(getScore({ scoreType, version: first }), getScore({ scoreType, version: second }))
}
