interface Journey {
  id: string
  caption: string
  icon?: string
  iconType?: string
}

/** A home screen that opens without slides and questions before it, and lists every journey in its menu. */
export function everyJourneyHome(home: Record<string, unknown>): Record<string, unknown> {
  const { onBoardingDetails: _slides, requestPermissionsOnLaunch: _permissions, ...document } = home
  const { journeys, appBarSettings } = document as {
    journeys: Journey[]
    appBarSettings: { overFlowMenu: { links: { journeyId?: string }[]; openInNewWindowIcon?: unknown } }
  }
  const { links, openInNewWindowIcon: _, ...menu } = appBarSettings.overFlowMenu
  const ofJourneys = journeys.map(({ id, caption, icon, iconType }) => ({
    id,
    caption,
    icon: { icon, iconType },
    journeyId: id,
  }))
  // What else the menu has may lead to flows that are no journeys of the home screen.
  const others = links.filter(({ journeyId }) => !journeyId)
  const overFlowMenu = { ...menu, showFooterMenu: false, links: [...ofJourneys, ...others] }
  return { ...document, appBarSettings: { ...appBarSettings, overFlowMenu } }
}
