import type { FlowProcedure } from '#engine'
import type { JourneyNotifications, RunningJourney, ShellEvents } from '../../journey.ts'
import type { HomePass } from '../shell/home-pass.ts'

const loadingPage: FlowProcedure<undefined, void, ShellEvents, JourneyNotifications> = async ({ on, view, views }) => {
  view(0, views.Preloader)
  await on('back')
}

/**
 * Covers the page below a journey while that loads, and between its own pages, so that nothing there starts another one. Ends
 * when the customer goes back before the journey has started.
 */
export function coverPage({ home, aboveJourneys, signal, view }: HomePass): RunningJourney {
  const cover = home.toolkit.flow(loadingPage, undefined, view, { signal, givesWay: true })
  aboveJourneys.add(cover)
  return cover
}
