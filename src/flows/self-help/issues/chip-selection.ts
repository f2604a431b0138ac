import type { Sent } from '#contracts'
import type { Chip, ChipSelectionView } from '#contracts/guides'
import { SearchMode, SmartSearchAction } from '#shared'
import type { IssueDrivenToolkit } from './issue-flow-input.ts'

type Input = Sent<ChipSelectionView['input']>

/** The page for what the trouble is about. */
export function categorySelectionInput(labels: readonly string[], toolkit: IssueDrivenToolkit): Input {
  const { input, tx } = toolkit
  const { categorySelection } = input.configStrings
  const names = labels.map(label => ({
    id: label,
    caption: capitalizeLabel(label, input.excludeTitlesFromCapitalizing),
  }))
  return {
    strings: { title: tx(categorySelection.title ?? '') },
    chips: [...names.map(toChip), searchChip(toolkit, categorySelection.searchCaption, true)],
    actions: otherWays(toolkit),
    gridView: categorySelection.gridView,
  }
}

/** The page for the trouble itself. */
export function issueSelectionInput(
  label: string,
  issues: readonly { id: string; title: string }[],
  toolkit: IssueDrivenToolkit,
): Input {
  const { input, tx } = toolkit
  const { subCategorySelection } = input.configStrings
  const categoryName = capitalizeLabel(label, input.excludeTitlesFromCapitalizing)
  return {
    strings: { title: tx(subCategorySelection.title ?? '', { categoryName }), subtitle: '' },
    chips: [
      ...issues.map(({ id, title }) => toChip({ id, caption: title })),
      searchChip(toolkit, subCategorySelection.searchCaption),
    ],
    actions: otherWays(toolkit),
    gridView: subCategorySelection.gridView,
  }
}

const toChip = (chip: { id: string; caption: string }): Sent<Chip> => ({ ...chip, type: SearchMode.Normal })

/** The way to look for something else, as a chip like the others or as a link below them. */
function searchChip({ input, tx }: IssueDrivenToolkit, caption = '', hasIcon = false): Sent<Chip> {
  const { configStrings, icons, showSearchAsChip } = input
  const id = SmartSearchAction.Search
  if (!showSearchAsChip) {
    return { id, caption: tx(caption), type: SearchMode.Search, icon: hasIcon ? icons.search : undefined }
  }
  const chipCaption = configStrings.categorySelection.searchChipCaption ?? caption
  return { id, caption: tx(chipCaption), type: SearchMode.SearchChip, icon: icons.search }
}

function otherWays({ input, tx }: IssueDrivenToolkit): Input['actions'] {
  const { description = '', links = [] } = input.configStrings.categorySelection.actions ?? {}
  return {
    description: tx(description),
    links: links.map(({ id, caption, variant }) => ({ id, caption: tx(caption), variant })),
  }
}

/** Some names keep the capitals that they are written with. */
export function capitalizeLabel(label: string, kept: readonly string[] = []): string {
  return kept.includes(label) ? label : label.charAt(0).toUpperCase() + label.slice(1).toLowerCase()
}
