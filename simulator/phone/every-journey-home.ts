interface Journey {
  id: string
  caption: string
  icon?: string
  iconType?: string
  /** Where it stands in the menu: the group before the point, its place in the group after it. */
  menuPlace?: number
  handlerData: { flow?: string; flowInput?: { startWithIssueSelection?: boolean } }
}

interface MenuLink {
  id: string
  journeyId?: string
}

/** Packaged journeys name no place. They are about looking after the phone, which comes first. */
const firstGroup = 1
/** What leads out of the app. */
const lastGroup = 6

/**
 * A home screen that opens without slides and questions before it, and lists every journey in its menu but the landing
 * page, which is there anyway.
 */
export function everyJourneyHome(home: Record<string, unknown>): Record<string, unknown> {
  const { onBoardingDetails: _slides, requestPermissionsOnLaunch: _permissions, ...document } = home
  const { journeys, initialFlow, appBarSettings } = document as {
    journeys: Journey[]
    initialFlow: { flowName: string }
    appBarSettings: { overFlowMenu: { links: MenuLink[]; openInNewWindowIcon?: unknown } }
  }
  const { links, openInNewWindowIcon: _, ...menu } = appBarSettings.overFlowMenu
  const ofJourneys = journeys
    .filter(({ handlerData: { flow, flowInput } }) => {
      // The landing page begins with the issues where the app is opened for that.
      return flow !== initialFlow.flowName && !flowInput?.startWithIssueSelection
    })
    .map(journey => ({ menuPlace: firstGroup, ...journey }))
    .sort((one, other) => one.menuPlace - other.menuPlace)
    .map(({ id, caption, icon, iconType, menuPlace }) => ({
      id,
      caption,
      icon: { icon, iconType },
      journeyId: id,
      categoryId: String(Math.floor(menuPlace)),
    }))
  // What else the menu has may lead to flows that are no journeys of the home screen, or to pages that a journey shows.
  const others = links
    .filter(({ id, journeyId }) => !journeyId && !journeys.some(journey => journey.id === id))
    .map(link => ({ ...link, categoryId: String(lastGroup) }))
  const overFlowMenu = { ...menu, showFooterMenu: false, links: [...ofJourneys, ...others] }
  return {
    ...document,
    appBarSettings: { ...appBarSettings, overFlowMenu },
  }
}
