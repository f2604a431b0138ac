import { fillPlaceholders, type TestResultCode, testResultText } from '#shared'
import type { TestEndConfig } from '../registry/snackbar-options.ts'
import type { FullScreenResultProps } from './snackbar/result-page.tsx'

type Dictionary = Record<string, unknown>

/** What the page for a result shows. Nothing where the test's results have no page of their own. */
export function createFullScreenProps(
  result: TestResultCode | undefined,
  testEnd: TestEndConfig | undefined,
  dictionary: Dictionary = {},
): FullScreenResultProps | undefined {
  if (testEnd?.variant !== 'fullscreen') return undefined
  const { icons, title, description, additional, buttonCaption = '' } = testEnd
  const key = (testResultText[result as TestResultCode] ?? 'default') as keyof NonNullable<typeof icons>
  return {
    icon: icons?.[key] || icons?.default,
    title: title?.[key] || title?.default,
    description: description?.[key] || description?.default,
    additional: replaceWithDictionary(additional?.[key] ?? '', dictionary),
    buttonCaption,
  }
}

/** Fills the placeholders of a text: `${moleIcon}$`. One that the dictionary doesn't know is left out. */
export function replaceWithDictionary(text: string, dictionary: Dictionary): string {
  return fillPlaceholders(text, key => String(dictionary[key] ?? ''))
}
