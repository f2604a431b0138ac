/** The marks by which result pages tell of restrictions. The first that a text holds is the one that counts. */
export const restrictionMarks = {
  Available: '\u25ef',
  Available1: '\u25cb',
  Available2: '\u3007',
  Available3: '\u25cf',
  PossibleToUse: '\u25b2',
  PossibleToUse1: '\u25b3',
  UsageIsRestricted: '\u2169',
  UsageIsRestricted1: '\u00d7',
  UsageIsRestricted2: 'x',
  CannotConfirmIMEI: '-',
  CannotConfirmIMEI1: '\uff0d',
  NoRestrictionFound: 'No restriction found',
} as const

const unsure: string[] = [restrictionMarks.CannotConfirmIMEI, restrictionMarks.CannotConfirmIMEI1]

/** The mark that a text holds. The letter "x" is one only by itself, since many words have it. */
export function findMark(text: string): string | undefined {
  return Object.values(restrictionMarks).find(mark => (mark === 'x' ? /(^|\s)x(\s|$)/.test(text) : text.includes(mark)))
}

/** As `findMark`, for pages that could tell. */
export function findVerdict(text: string): string | undefined {
  const mark = findMark(text)
  return mark && !unsure.includes(mark) ? mark : undefined
}
