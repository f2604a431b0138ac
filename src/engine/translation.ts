import type { TranslateableString as Translateable } from '#contracts'

/** Captions by language name, then by key. */
export type LanguageTables = Record<string, Record<string, string>>

/** The language of the whole app, shared by every flow's captions. */
export interface LanguageState {
  currentLanguage: string
  currentFallbackLanguages: string[]
}

/**
 * A caption that stands for its key until somebody needs the text. It reads the flow's tables at that moment, so a
 * change of language and captions loaded later show without the flow touching its views.
 */
export class TranslateableString implements Translateable {
  readonly __tidewellTranslateable = true
  private readonly cache: TranslationCache

  constructor(
    readonly __tidewellOriginalString: string,
    readonly __tidewellTemplateDictionary: object,
    private readonly translate: (key: string, cache: TranslationCache, templateValues: object) => string,
  ) {
    this.cache = { lastTranslate: undefined, lastTranslated: __tidewellOriginalString }
  }

  toString(): string {
    return this.translate(this.__tidewellOriginalString, this.cache, this.__tidewellTemplateDictionary)
  }

  toJSON(): string {
    return this.toString()
  }
}

export interface TranslationCache {
  /** The caption entry behind the last translation. */
  lastTranslate: string | undefined
  lastTranslated: string
}

const placeholder = /\$\{(.*?)\}\$/gs

/** The caption in the current language, else in the first fallback language that has it, else its key. */
export function translate(
  tables: LanguageTables,
  { currentLanguage, currentFallbackLanguages }: LanguageState,
  key: string,
  cache: TranslationCache,
  templateValues: object,
): string {
  const entry = tables[currentLanguage]?.[key]
  if (entry !== undefined && entry === cache.lastTranslate) return cache.lastTranslated
  cache.lastTranslate = entry

  const fallback = currentFallbackLanguages.find(language => tables[language]?.[key] !== undefined)
  const text = entry ?? (fallback && tables[fallback]?.[key]) ?? key
  cache.lastTranslated = fillPlaceholders(text, templateValues)
  return cache.lastTranslated
}

/** Without template values the text stays as written; a placeholder without a value becomes empty. */
function fillPlaceholders(text: string, templateValues: object): string {
  if (templateValues === noTemplateValues) return text
  return text.replace(placeholder, (_, name: string) => String((templateValues as Record<string, unknown>)[name] ?? ''))
}

export const noTemplateValues: object = Object.freeze({})
