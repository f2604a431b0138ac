/** The check digit that completes a number of decimal digits; NaN for any other text. */
export function luhnCheckDigit(digits: string): number {
  const sum = [...digits].reverse().reduce((total, character, fromEnd) => {
    const digit = /\d/.test(character) ? Number(character) : Number.NaN
    const weighted = fromEnd % 2 === 0 ? digit * 2 : digit
    return total + (weighted > 9 ? weighted - 9 : weighted)
  }, 0)
  return (10 - (sum % 10)) % 10
}

export function isValidImei(text: string): boolean {
  return text.length >= 2 && text.at(-1) === String(luhnCheckDigit(text.slice(0, -1)))
}

/** Phones may tell an IMEI without its last digit. Any other text stays as it is. */
export function appendImeiCheckDigit(text: string): string {
  return /^\d{14}$/.test(text) ? text + luhnCheckDigit(text) : text
}
