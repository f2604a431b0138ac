import type { IconDescriptor, Sent } from '#contracts'
import type { ArticleSearch } from '#contracts/diagnostics'
import type { Translate } from '#engine'
import { ActionControlKind, ActionState } from '#shared'
import type { DiagnosticsConfiguration } from '../diagnostics-document.ts'

/** The search of a page, as the document describes it; nothing where that has none. */
export function buildSearchInput(
  { icons, search = {} }: Pick<DiagnosticsConfiguration, 'icons' | 'search'>,
  tx: Translate,
): Sent<ArticleSearch> | undefined {
  if (Object.keys(search).length === 0) return undefined
  const noIcon: IconDescriptor = { icon: '', iconType: 'material' }
  const button = (id: string, iconName = '') => ({
    id,
    state: ActionState.Enabled,
    type: ActionControlKind.IconOnly,
    icon: icons[iconName] ?? noIcon,
  })
  const { label = '', placeholder = '', defaultValue = '', helperText = '', noResultsMessage = '' } = search
  return {
    noResultsMessage: tx(noResultsMessage),
    clearButton: button('clearButton', search.clearIcon),
    closeButton: button('closeButton', search.closeIcon),
    searchBox: {
      id: 'searchBox',
      required: true,
      disabled: false,
      error: false,
      variant: 'standard',
      autoFocus: true,
      icon: typeof search.searchIcon === 'string' ? { icon: search.searchIcon } : search.searchIcon,
      strings: {
        label: tx(label),
        placeholder: tx(placeholder),
        defaultValue: tx(defaultValue),
        helperText: tx(helperText),
      },
    },
  }
}
