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
    appBarSettings: { overFlowMenu: Record<string, unknown> }
  }
  const links = journeys.map(({ id, caption, icon, iconType }) => ({
    id,
    caption,
    icon: { icon, iconType },
    journeyId: id,
  }))
  const { openInNewWindowIcon: _, ...menu } = appBarSettings.overFlowMenu
  const overFlowMenu = { ...menu, showFooterMenu: false, links }
  return { ...document, appBarSettings: { ...appBarSettings, overFlowMenu } }
}
