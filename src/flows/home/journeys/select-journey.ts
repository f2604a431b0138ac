import type { ThemeConfiguration } from '#contracts'
import { deepMerge } from '#shared'
import { log } from '../shell/home.ts'
import { homeDocument, type JourneyConfig } from '../shell/home-document.ts'
import type { HomePass } from '../shell/home-pass.ts'
import { type HomeChangeData, homeChanges } from '../shell/shell-events.ts'
import { explainFailure, launchJourneyFlow } from './launch-journey.ts'

/** Starts the journey that the customer chose, by its id. */
export async function selectJourney(pass: HomePass, journeyId: string): Promise<void> {
  const { reporter, document, tellHostApp } = pass.home
  reporter.changeJourneys(journeyId)
  const journey = document.journeys?.find(({ id }) => id === journeyId)
  if (!journey?.handlerData?.flow) {
    wearThemes(pass, [])
    const error = `journeyId=${journeyId} ${journey ? 'has no configured flow' : 'is not configured'}`
    log.log(error)
    await explainFailure(pass, { error, isGone: true })
    return
  }

  if (journey.secondary) pass.secondarySelected = true
  else pass.update({ selectedJourney: journeyId })
  tellHostApp('journeyStart', { id: homeDocument.name, journeyId })
  await launchJourney(pass, journey, { ...journey.handlerData.flowInput, journeyId })
}

/** Launches a journey, with the theme and the changes of the home screen that it asks for. */
export async function launchJourney(
  pass: HomePass,
  journey: JourneyConfig,
  input: Record<string, unknown>,
): Promise<void> {
  const { handlerData, useHooks, hooks, secondary } = journey
  const others = () => pass.dressedFor.filter(each => each !== journey)
  wearThemes(pass, secondary ? [...others(), journey] : [journey])
  applyJourneyEventHandlers(pass, journey, 'start')
  const request = { flowName: handlerData?.flow ?? '', input, useHooks, hooks, popups: handlerData?.popups }
  await launchJourneyFlow(pass, request, secondary)
  applyJourneyEventHandlers(pass, journey, 'end')
  if (pass.dressedFor.includes(journey)) wearThemes(pass, others())
}

/** Dresses the app in the theme that the last of the journeys names, or in its own. */
export function wearThemes(pass: HomePass, journeys: JourneyConfig[]): void {
  const { theme, toolkit } = pass.home
  pass.dressedFor = journeys
  toolkit.viewerParameters({ theme: mergeExtensionTheme(theme, journeys.at(-1)?.associatedExtensionTheme) })
}

/** The theme with its partial theme of that name laid over it. */
export function mergeExtensionTheme(theme: ThemeConfiguration, name: string | undefined): ThemeConfiguration {
  const extension = name && theme.extensionThemes?.find(each => each.name === name)
  return extension ? deepMerge(structuredClone(theme), extension) : theme
}

function applyJourneyEventHandlers(
  pass: HomePass,
  { eventHandlers = {} }: JourneyConfig,
  moment: 'start' | 'end',
): void {
  for (const [event, { [moment]: show }] of Object.entries(eventHandlers)) {
    if (show !== undefined && Object.hasOwn(homeChanges, event)) {
      pass.restyle(event as keyof HomeChangeData, { show } as never)
    }
  }
}
