import type { FlowProcedure } from '#engine'
import type { JourneyNotifications, RunningJourney, ShellEvents } from '../../journey.ts'
import type { HomePass } from '../shell/home-pass.ts'

const loadingPage: FlowProcedure<undefined, void, ShellEvents, JourneyNotifications> = async ({ on, view, views }) => {
  view(0, views.Preloader)
  await on('back')
}

/** Covers the page while a journey loads, so that nothing there starts another one below it. Ends when the customer goes back. */
export function coverPage({ home, aboveJourneys, signal, view }: HomePass): RunningJourney {
  const cover = home.toolkit.flow(loadingPage, undefined, view, { signal })
  aboveJourneys.add(cover)
  return cover
}
