import { CodedError, emitterCoroutine, type VantrelEmitter } from '#native'
import { fillPlaceholders, isRecord } from '#shared'
import { registerApi } from '../facade/api-facade.ts'
import { BridgeApi } from '../facade/bridge-api.ts'

declare module '../facade/api-facade.ts' {
  interface ApiFacade {
    language: LanguageApi
  }
}

/** Captions by key, in one language. */
export type Dictionary = Record<string, string>

/** What fills a caption's placeholders: texts by name, or a function that is asked for each. */
type PlaceholderValues = Record<string, unknown> | ((name: string) => unknown)

export type Translator = (key: string, values?: PlaceholderValues) => string

/** Captions of configuration stores as dictionaries of one language. */
export class LanguageApi extends BridgeApi {
  static override readonly apiName = 'language'

  /** A key without a caption stands for itself, and a placeholder without a value stays as it is written. */
  createTranslator(dictionary: Dictionary = {}): Translator {
    return (key, values) => {
      const text = dictionary[key] || key
      if (!values) return text
      return fillPlaceholders(text, name => {
        if (typeof values === 'function') return String(values(name))
        return Object.hasOwn(values, name) ? String(values[name]) : undefined
      })
    }
  }

  /** The store's captions in that language, else in the store's own, else in its default language. */
  extractDictionary(store: StringsStore = {}, language = ''): VantrelEmitter<Dictionary> {
    return emitterCoroutine(async () => {
      const { strings, language: ownLanguage = '', defaultLanguage = 'english' } = store
      if (!isRecord(strings)) {
        throw new Error(
          'Non-standard configuration store. Either "strings" or "language" are not present/wrong value type',
        )
      }
      return Object.assign({}, strings[defaultLanguage], strings[ownLanguage], strings[language])
    })
  }

  getDictionary(storeName: string): VantrelEmitter<Dictionary> {
    return emitterCoroutine(async () => {
      const store = await this._api.configuration
        .getStore(storeName)
        .promise()
        .catch(() => undefined)
      if (!store) throw new CodedError(`Failed to get strings dictionary for ${storeName}`, 71100)
      return this.extractDictionary(store).promise()
    })
  }

  getTranslator(storeName: string): VantrelEmitter<Translator> {
    return emitterCoroutine(async () => this.createTranslator(await this.getDictionary(storeName).promise()))
  }
}
registerApi(LanguageApi)

/** The part of a configuration store that holds its captions. */
export interface StringsStore {
  /** Captions by language, then by key. */
  strings?: Record<string, Dictionary>
  language?: string
  defaultLanguage?: string
}
