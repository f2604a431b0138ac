import type { ThemeConfiguration } from '#contracts'
import { deepMerge } from '#shared'
import { type Home, log } from '../shell/home.ts'
import { homeDocument, type JourneyConfig } from '../shell/home-document.ts'
import type { HomePass } from '../shell/home-pass.ts'
import { type HomeChangeData, homeChanges } from '../shell/shell-events.ts'
import { explainFailure, launchJourneyFlow, runsOverOthers } from './launch-journey.ts'
import { coverPage } from './loading-page.ts'

/** Starts the journey that the customer chose, by its id. */
export async function selectJourney(pass: HomePass, journeyId: string): Promise<void> {
  // Started anew, it would lose what the customer has done there.
  if (pass.isOnTop(journeyId)) return
  const { reporter, document, tellHostApp } = pass.home
  reporter.changeJourneys(journeyId)
  const journey = document.journeys?.find(({ id }) => id === journeyId)
  if (!journey?.handlerData?.flow) {
    wearTheme(pass.home)
    const error = `journeyId=${journeyId} ${journey ? 'has no configured flow' : 'is not configured'}`
    log.log(error)
    await explainFailure(pass, { error, isGone: true })
    return
  }

  if (!journey.secondary) pass.update({ selectedJourney: journeyId })
  tellHostApp('journeyStart', { id: homeDocument.name, journeyId })
  await launchJourney(pass, journey, { ...journey.handlerData.flowInput, journeyId })
  await pass.neverEmpty()
}

/** Launches a journey, with the theme and the changes of the home screen that it asks for. */
export async function launchJourney(
  pass: HomePass,
  journey: JourneyConfig,
  input: Record<string, unknown>,
): Promise<void> {
  const { handlerData: { flow: flowName = '', popups } = {}, useHooks, hooks, secondary } = journey
  if (secondary) pass.secondarySelected = true
  // The same journey may be chosen again while it runs.
  const launched = { ...journey }
  const cover = coverPage(pass)
  const runsOver = await runsOverOthers(pass, flowName, secondary)
  dressFor(pass, runsOver ? [...pass.dressedFor, launched] : [launched])
  const request = { flowName, input, useHooks, hooks, popups, cover, onStarted: cover.cancel }
  await launchJourneyFlow(pass, request, secondary)
  cover.cancel()
  if (pass.dressedFor.includes(launched)) {
    dressFor(
      pass,
      pass.dressedFor.filter(each => each !== launched),
    )
    pass.showTitle()
  }
}

/** Puts back what other journeys changed of the home screen, before these change it, and wears the theme of the last. */
function dressFor(pass: HomePass, journeys: JourneyConfig[]): void {
  for (const each of pass.dressedFor) if (!journeys.includes(each)) applyJourneyEventHandlers(pass, each, 'end')
  for (const each of journeys) applyJourneyEventHandlers(pass, each, 'start')
  pass.dressedFor = journeys
  wearTheme(pass.home, journeys.at(-1)?.associatedExtensionTheme)
}

/** Dresses the app in its own theme, or with the partial theme of that name over it. */
export function wearTheme({ theme, toolkit }: Home, extension?: string): void {
  toolkit.viewerParameters({ theme: mergeExtensionTheme(theme, extension) })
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
