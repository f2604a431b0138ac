import type { TranslateableString } from '#contracts'
import type { Translate } from '#engine'

/** Whether the flow's captions say anything under the key. */
export function hasTranslation(key: string | undefined | null, tx: Translate): key is string {
  return Boolean(key) && String(tx(String(key))) !== key
}

export function translateOrDefault(key: string, fallback: string, tx: Translate): TranslateableString | string {
  return hasTranslation(key, tx) ? tx(key) : fallback
}

/** Nothing without a key; a key without a caption is written as an empty text. */
export function translateOrEmpty(key: string | undefined, tx: Translate): TranslateableString | string | undefined {
  if (!key) return undefined
  return translateOrDefault(key, '', tx)
}

export function translateIfDefined(key: string | undefined, tx: Translate): TranslateableString | undefined {
  return hasTranslation(key, tx) ? tx(key) : undefined
}
