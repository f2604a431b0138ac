import type { ThemeConfiguration } from '#contracts'
import type { RetailDockyraView } from '#contracts/stores'
import type { FlowToolkit, ViewProxy } from '#engine'
import { displayLanguage } from '../../home/shell/display-language.ts'
import { mergeExtensionTheme } from '../../toolkit/index.ts'
import type { RetailDocument } from '../retail-document.ts'
import { sharedRetailReporter } from '../retail-reporter.ts'
import { plainWords } from './plain-words.ts'

/** What clerks choose for the whole screen: its colours and its language, at first that of the computer. */
export function createScreenChoices(
  toolkit: Pick<FlowToolkit, 'language' | 'strings' | 'viewerParameters'>,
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
  toolkit.language(language, ['english'])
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
        toolkit.language(language, ['english'])
        wear()
        screen.update(describe())
      })
    },
  }
}
