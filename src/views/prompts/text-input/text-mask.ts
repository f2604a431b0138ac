/** What stands for a kind of character in a mask. Any other token is put into the text as it is. */
export const textMaskTokens = { digit: '#d', other: '#s' } as const

/** Shapes what was typed: leaves out characters that do not fit, and puts in those that are always there. */
export function applyMask(text: string, mask: readonly string[]): string {
  if (mask.length === 0) return text
  let masked = ''
  let fixed = ''
  let place = 0
  for (const character of text) {
    while (isFixed(mask[place]) && mask[place] !== character) fixed += mask[place++]
    if (place === mask.length) break
    if (!fits(character, mask[place])) continue
    masked += fixed + character
    fixed = ''
    place++
  }
  return masked
}

function isFixed(token: string | undefined): boolean {
  return token !== undefined && token !== textMaskTokens.digit && token !== textMaskTokens.other
}

function fits(character: string, token: string | undefined): boolean {
  return isFixed(token) || /\d/.test(character) === (token === textMaskTokens.digit)
}
