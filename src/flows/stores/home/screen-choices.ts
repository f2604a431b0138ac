import type { ThemeConfiguration } from '#contracts'
import type { RetailDockyraView } from '#contracts/stores'
import type { FlowToolkit, ViewProxy } from '#engine'
import { whenAborted } from '#shared'
import { storeScreen } from '../../history/reports/report-language.ts'
import { displayLanguage } from '../../home/shell/display-language.ts'
import { mergeExtensionTheme } from '../../toolkit/index.ts'
import type { RetailDocument } from '../retail-document.ts'
import { sharedRetailReporter } from '../retail-reporter.ts'
import { plainWords } from './plain-words.ts'

/** What clerks choose for the whole screen: its colours and its language, at first that of the computer. */
export function createScreenChoices(
  toolkit: Pick<FlowToolkit, 'language' | 'signal' | 'strings' | 'viewerParameters'>,
  { colorPalettes, languages, strings }: RetailDocument,
  theme: ThemeConfiguration,
  computerLanguage: string,
) {
  const { write } = sharedRetailReporter
  const [ownLanguage = 'english'] = Object.keys(strings)
  let language = [computerLanguage, 'english'].find(each => each in strings) ?? ownLanguage
  let palette = colorPalettes[0]?.id
  const wear = () =>
    toolkit.viewerParameters({ theme: mergeExtensionTheme(theme, palette), ...displayLanguage(strings, language) })
  const speak = () => {
    toolkit.language(language, ['english'])
    storeScreen.language = language
  }
  speak()
  whenAborted(toolkit.signal, () => {
    storeScreen.language = undefined
  })
  toolkit.strings({ english: plainWords })
  toolkit.strings(strings)
  wear()

  /** What there is to choose from, and what holds now. */
  const describe = () => ({
    colorPalettes: colorPalettes.map(each => ({ ...each, current: each.id === palette })),
    languages: languages.map(each => ({ ...each, current: each.id === language })),
  })
  return {
    describe,
    follow(screen: ViewProxy<RetailDockyraView>) {
      screen.on('changeColorPalette', ({ paletteId }) => {
        write.changedPalette(palette, paletteId)
        palette = paletteId
        wear()
        screen.update(describe())
      })
      screen.on('changeLanguage', ({ languageId }) => {
        write.changedLanguage(language, languageId)
        language = languageId
        speak()
        wear()
        screen.update(describe())
      })
    },
  }
}
