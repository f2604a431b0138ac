import { useState } from 'react'
import type { DiagnosticsCategory, DiagnosticsTest } from '#contracts/diagnostics'

export interface TestSelection {
  /** The ids of all selected tests, in the order in which they were selected. */
  selected: string[]
  /** How long they take together, in seconds. */
  seconds: number
  isSelected(test: DiagnosticsTest): boolean
  /** Selects all of the tests or, if they are selected, leaves out those that can be. Answers which it did. */
  toggle(tests: DiagnosticsTest[]): boolean
}

/** Which tests of the page the customer wants. Mandatory ones stay selected. */
export function useTestSelection(categories: DiagnosticsCategory[], startsSelected = isWanted): TestSelection {
  const all = categories.flatMap(testsToChoose)
  const [selected, select] = useState(() => idsOf(all.filter(startsSelected)))
  const isSelected = ({ id }: DiagnosticsTest) => selected.includes(id)
  return {
    selected,
    seconds: all.filter(isSelected).reduce((sum, { estimatedTime = 0 }) => sum + estimatedTime, 0),
    isSelected,
    toggle(tests) {
      const adds = !tests.every(isSelected)
      const changing = idsOf(adds ? tests : tests.filter(test => !test.isMandatory))
      const others = selected.filter(id => !changing.includes(id))
      select(adds ? [...selected, ...changing.filter(id => !selected.includes(id))] : others)
      return adds
    },
  }
}

function isWanted({ defaultSelected, isMandatory }: DiagnosticsTest): boolean {
  return defaultSelected === true || isMandatory === true
}

/** The tests of a category, mandatory by themselves or as all of it. */
export function testsToChoose({ tests = [], isMandatory }: DiagnosticsCategory): DiagnosticsTest[] {
  return isMandatory ? tests.map(test => ({ ...test, isMandatory })) : tests
}

function idsOf(tests: DiagnosticsTest[]): string[] {
  return tests.map(({ id }) => id)
}
