import { useState } from 'react'
import type { DiagnosticsCategory, DiagnosticsCategorySelectionView, DiagnosticsTest } from '#contracts/diagnostics'
import { InstructionsPanel } from '../../diagnostics/results/instructions-panel.tsx'
import { testsOf } from '../../diagnostics/results/result-groups.ts'
import type { ViewProps } from '../../display/view-props.ts'
import { CustomCheckbox } from '../../widgets/buttons/custom-checkbox.tsx'
import { isMobileDevice } from '../../widgets/phone/user-agent.ts'
import { useAllWords } from '../../widgets/text/all-words.ts'
import { TessalineDiagnosticsCategoryLayout } from './layouts.tsx'
import { ChoiceRow, CustomAccordion, CustomSwitch, RowList, RowText } from './rows.tsx'

/** The customer switches on what to test or, where tests are shown, ticks them one by one. */
export function TessalineDiagnosticsCategorySelection(props: ViewProps<DiagnosticsCategorySelectionView>) {
  const { categories, strings, isTestDisplayed, instructions = [], done } = props
  const words = useAllWords()
  const selection = useSelection(categories)
  const { selectedTestIds, selectedCategoryIds } = selection
  return (
    <TessalineDiagnosticsCategoryLayout
      title={strings.title}
      subtitle={strings.description}
      buttons={[
        {
          caption: strings.start_test,
          primary: true,
          disabled: selectedTestIds.length === 0 && (isTestDisplayed || selectedCategoryIds.length === 0),
          onClick: () => done({ selectedTestsIds: selectedTestIds, selectedCategoryIds }),
        },
      ]}
      postButtonsElement={
        instructions.length > 0 && !isMobileDevice() && <InstructionsPanel instructions={instructions} />
      }
    >
      <RowList>
        {categories.map(category => {
          const { id, title, description, categoryIcon: icon, isMandatory = false, tests = [] } = category
          if (!isTestDisplayed) {
            return (
              <ChoiceRow key={id} icon={icon} title={title} description={description}>
                <CustomSwitch
                  checked={selectedCategoryIds.includes(id)}
                  disabled={isMandatory}
                  onChange={() => selection.toggleCategory(category)}
                />
              </ChoiceRow>
            )
          }
          return (
            <CustomAccordion
              key={id}
              startsOpen={!category.defaultCollapsed}
              title={<RowText icon={icon} title={title} description={description} />}
              end={
                <CustomCheckbox
                  checked={tests.every(selection.isSelected)}
                  slotProps={{ input: { 'aria-label': `${words.selectAllFrom} ${title}` } }}
                  onChange={() => selection.toggleTests(tests)}
                />
              }
            >
              {tests.length > 0 && (
                <RowList>
                  {tests.map(test => (
                    <ChoiceRow key={test.id} isPart title={test.title} description={test.description}>
                      <CustomCheckbox
                        checked={selection.isSelected(test)}
                        disabled={test.isMandatory === true}
                        onChange={() => selection.toggleTests([test])}
                      />
                    </ChoiceRow>
                  ))}
                </RowList>
              )}
            </CustomAccordion>
          )
        })}
      </RowList>
    </TessalineDiagnosticsCategoryLayout>
  )
}

/** Categories and tests are chosen apart: some categories have no tests that the customer could know. */
function useSelection(categories: DiagnosticsCategory[]) {
  const [selectedCategoryIds, selectCategories] = useState(() =>
    idsOf(categories.filter(({ defaultSelected, isMandatory }) => defaultSelected || isMandatory)),
  )
  const [selectedTestIds, selectTests] = useState(() => {
    const ofSelected = testsOf(categories.filter(({ defaultSelected }) => defaultSelected))
    const selected = testsOf(categories).filter(({ defaultSelected }) => defaultSelected)
    return [...new Set(idsOf([...ofSelected, ...selected]))]
  })
  const isSelected = ({ id }: DiagnosticsTest) => selectedTestIds.includes(id)
  const without = (ids: string[], others: string[]) => ids.filter(id => !others.includes(id))
  const add = (tests: DiagnosticsTest[]) => selectTests([...selectedTestIds, ...without(idsOf(tests), selectedTestIds)])
  const remove = (tests: DiagnosticsTest[]) => selectTests(without(selectedTestIds, idsOf(tests)))
  return {
    selectedCategoryIds,
    selectedTestIds,
    isSelected,
    toggleTests: (tests: DiagnosticsTest[]) => (tests.every(isSelected) ? remove(tests) : add(tests)),
    toggleCategory({ id, tests = [] }: DiagnosticsCategory) {
      const isOn = selectedCategoryIds.includes(id)
      selectCategories(isOn ? without(selectedCategoryIds, [id]) : [...selectedCategoryIds, id])
      if (isOn) remove(tests)
      else add(tests)
    },
  }
}

const idsOf = (items: { id: string }[]) => items.map(({ id }) => id)
