import { mergeExtensionTheme } from '../../toolkit/index.ts'
import { type Home, log } from '../shell/home.ts'
import { homeDocument, type JourneyConfig } from '../shell/home-document.ts'
import type { HomePass } from '../shell/home-pass.ts'
import { type HomeChangeData, homeChanges, isOfBar, type JourneyBar } from '../shell/shell-events.ts'
import { launchJourneyFlow, showFailure } from './launch-journey.ts'
import { coverPage } from './loading-page.ts'

/** Starts the journey that the customer chose, by its id. */
export async function selectJourney(pass: HomePass, journeyId: string): Promise<void> {
  // Started anew, it would lose what the customer has done there. Whatever was about to take its place doesn't come.
  if (pass.isOnTop(journeyId)) return pass.launches.callOff()
  const { reporter, document, toolkit } = pass.home
  reporter.changeJourneys(journeyId)
  const journey = document.journeys?.find(({ id }) => id === journeyId)
  if (!journey?.handlerData?.flow) {
    wearTheme(pass.home)
    const error = `journeyId=${journeyId} ${journey ? 'has no configured flow' : 'is not configured'}`
    log.log(error)
    await showFailure(pass, { error, isGone: true })
    return
  }

  toolkit.externalEvent('journeyStart', { id: homeDocument.name, journeyId })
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
  dressFor(pass, [...pass.dressedFor, launched])
  const asksOfBar = barAtStart(journey)
  const request = { flowName, input, useHooks, hooks, popups, cover, asksOfBar }
  await launchJourneyFlow(pass, request, secondary)
  cover.cancel()
  if (pass.dressedFor.includes(launched)) {
    dressFor(
      pass,
      pass.dressedFor.filter(each => each !== launched),
    )
  }
}

/** Puts back what other journeys changed of the home screen, before these change it. The last one's theme and tab are the app's. */
function dressFor(pass: HomePass, journeys: JourneyConfig[]): void {
  const left = pass.dressedFor.filter(each => !journeys.includes(each))
  pass.dressedFor = journeys
  const selected = journeys.findLast(({ secondary }) => !secondary)
  pass.together(() => {
    pass.showBar()
    pass.update({ selectedJourney: selected?.id ?? pass.home.input.selectedJourney })
    for (const each of left) applyJourneyEventHandlers(pass, each, 'end')
    for (const each of journeys) applyJourneyEventHandlers(pass, each, 'start')
  })
  wearTheme(pass.home, journeys.at(-1)?.associatedExtensionTheme)
}

/** Dresses the app in its own theme, or with the partial theme of that name over it. */
export function wearTheme({ theme, toolkit }: Home, extension?: string): void {
  toolkit.viewerParameters({ theme: mergeExtensionTheme(theme, extension) })
}

/** What the journey's settings ask of the bar while it is on top. The arrow leads from one that runs over another. */
function barAtStart({ eventHandlers = {}, secondary }: JourneyConfig): JourneyBar {
  const asked = Object.entries(eventHandlers).filter(([event, { start }]) => isOfBar(event) && start !== undefined)
  const arrow = secondary && { toggleAppBarBackButton: { show: true } }
  return { ...arrow, ...Object.fromEntries(asked.map(([event, { start }]) => [event, { show: start }])) }
}

/** Changes the home screen as the journey's settings say, but for what the journey on top has asked of the bar itself. */
function applyJourneyEventHandlers(
  pass: HomePass,
  { eventHandlers = {} }: JourneyConfig,
  moment: 'start' | 'end',
): void {
  for (const [event, { [moment]: show }] of Object.entries(eventHandlers)) {
    if (show === undefined || !Object.hasOwn(homeChanges, event)) continue
    if (isOfBar(event) && (moment === 'start' || !pass.leavesToOthers(event))) continue
    pass.restyle(event as keyof HomeChangeData, { show } as never)
  }
}
