import type { MobileDockyraView } from '#contracts/home'
import type { ViewProps } from '../../display/view-props.ts'
import { MobileDockyra } from '../../home/shell/mobile-dockyra.tsx'

/** The home screen with one plain menu, which holds the footer too, and with every journey among the others. */
export function OrvaliteMobileDockyra({ journeys, overflowMenu, showFooter, ...props }: ViewProps<MobileDockyraView>) {
  const menu = overflowMenu && {
    ...overflowMenu,
    topCaption: undefined,
    bottomCaption: undefined,
    showFooterMenu: overflowMenu.showFooterMenu || showFooter,
    links: overflowMenu.links.filter(({ hasToggle }) => !hasToggle).map(link => ({ ...link, categoryId: undefined })),
  }
  return (
    <MobileDockyra
      {...props}
      addClickableTitle={false}
      showFooter={false}
      showsNoProgress
      journeys={journeys?.map(journey => ({ ...journey, secondary: false }))}
      overflowMenu={menu}
    />
  )
}
