/** The marks by which result pages tell of restrictions. The first that a text holds is the one that counts. */
export const CarrierRestrictionSymbol = {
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

const unsure: string[] = [CarrierRestrictionSymbol.CannotConfirmIMEI, CarrierRestrictionSymbol.CannotConfirmIMEI1]

/** The mark that a text holds. The letter "x" is one only by itself, since many words have it. */
export function verifyResult(text: string): string | undefined {
  return Object.values(CarrierRestrictionSymbol).find(mark =>
    mark === 'x' ? /(^|\s)x(\s|$)/.test(text) : text.includes(mark),
  )
}

/** As `verifyResult`, for pages that could tell. */
export function findVerdict(text: string): string | undefined {
  const mark = verifyResult(text)
  return mark && !unsure.includes(mark) ? mark : undefined
}
