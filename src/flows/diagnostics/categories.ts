import type { Sent } from '#contracts'
import type { DiagnosticsCategory, DiagnosticsTest } from '#contracts/diagnostics'
import type { Translate } from '#engine'
import type { ConfiguredCategory, DiagnosticsTestDefinition } from './diagnostics-document.ts'

/** A category with the tests that this phone can run. */
export interface BuiltCategory extends Omit<ConfiguredCategory, 'tests' | 'categoryIcon'> {
  tests: DiagnosticsTestDefinition[]
  categoryIcon: NonNullable<DiagnosticsCategory['categoryIcon']>
}

/** The categories with their tests, out of those given. */
export function buildCategories(
  categories: readonly ConfiguredCategory[],
  tests: readonly DiagnosticsTestDefinition[],
): BuiltCategory[] {
  return categories.map(({ icon, iconType, ...category }) => ({
    ...category,
    tests: category.tests.flatMap(({ id }) => tests.find(test => test.id === id) ?? []),
    categoryIcon: {
      ...category.categoryIcon,
      icon: category.categoryIcon?.icon || icon || '',
      iconType: category.categoryIcon?.iconType ?? iconType ?? 'material',
    },
  }))
}

/** The categories as far as these tests are in them, without any that has none. */
export function categoriesWith(categories: readonly BuiltCategory[], testIds: readonly string[]): BuiltCategory[] {
  return categories
    .map(category => ({ ...category, tests: category.tests.filter(({ id }) => testIds.includes(id)) }))
    .filter(({ tests }) => tests.length > 0)
}

export function testIdsOf(categories: readonly BuiltCategory[]): string[] {
  return [...new Set(categories.flatMap(({ tests }) => tests.map(({ id }) => id)))]
}

/**
 * The categories as pages show them, with what each page says of a test besides. A test that stands in several categories is
 * shown in the first of them.
 */
export function categoryInputs<Details extends Partial<Sent<DiagnosticsTest>>>(
  categories: readonly BuiltCategory[],
  tx: Translate,
  detailsOf: (test: DiagnosticsTestDefinition, category: BuiltCategory) => Details,
) {
  const shown = new Set<string>()
  const isNew = ({ id }: DiagnosticsTestDefinition) => !shown.has(id) && shown.add(id)
  return categories.map(category => ({
    id: category.id,
    title: tx(category.title ?? ''),
    description: tx(category.description ?? ''),
    categoryIcon: category.categoryIcon,
    isMandatory: category.isMandatory,
    defaultCollapsed: category.defaultCollapsed,
    accessibilityOptions: category.accessibilityOptions,
    tests: category.tests.filter(isNew).map(test => ({
      id: test.id,
      title: tx(test.title ?? ''),
      description: test.description && tx(test.description),
      interactionType: test.interactionType,
      estimatedTime: test.estimatedTime,
      isSkippable: test.isSkippable ?? false,
      isMandatory: test.isMandatory,
      defaultSelected: test.defaultSelected,
      typeIcon: test.typeIcon,
      testSuccessCaption: test.testSuccessCaption,
      testFailCaption: test.testFailCaption,
      ...detailsOf(test, category),
    })),
  }))
}
