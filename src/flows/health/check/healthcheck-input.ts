import type { ActionControl, Sent } from '#contracts'
import type { HealthcheckCaptions, HealthcheckView, NavigationOption } from '#contracts/health'
import type { Translate } from '#engine'
import { ActionState } from '#shared'
import { translateOrEmpty } from '../../toolkit/index.ts'
import type { HealthcheckDocument } from './healthcheck-document.ts'

/** What the view says, by caption key. */
const captionKeys = [
  'categories_title',
  'healthcheck_main_category_wrapper_aria_label',
  'recommendation_button_caption',
  'category_tile_get_all_insights_caption',
  'severity_success_caption',
  'severity_warning_caption',
  'severity_error_caption',
  'general_recommendation_title',
  'gauges_container_aria_label_text',
  'recommendations_title',
  'no_recommendations_title',
  'recommendations_all_done_label',
  'control_panel_title',
  'user_accounts_title',
  'show_more_text',
  'show_less_text',
] satisfies (keyof HealthcheckCaptions)[]

/** A way on as journeys configure it. */
export interface HealthcheckButton {
  id: string
  caption?: string
  variant?: NavigationOption['variant']
  state?: ActionState
  level?: string
}

/** The ids of the buttons that lead to the printer and to others. */
export enum PageButton {
  Print = '@@print',
  Share = '@@share',
}

/** The ways on from the page: those of the journey around it, else the document's own. */
export function waysOn(
  { closeButton }: HealthcheckDocument,
  buttons?: HealthcheckButton[],
): HealthcheckButton[] | undefined {
  const close = closeButton && Object.keys(closeButton).length > 0 && { ...closeButton, id: closeButton.id ?? '' }
  return buttons ?? (close ? [close] : undefined)
}

/** Makes the part of the view's input that stays as it is. */
export function healthcheckInput(
  document: HealthcheckDocument,
  tx: Translate,
  buttons?: HealthcheckButton[],
): Omit<Sent<HealthcheckView['input']>, 'categories'> {
  const { icons, print, share } = document
  return {
    strings: Object.fromEntries(captionKeys.map(key => [key, translateOrEmpty(key, tx)])),
    icons,
    print: pageButton(PageButton.Print, print, tx),
    share: pageButton(PageButton.Share, share, tx),
    navigationOptions: waysOn(document, buttons)?.map(({ id, state, variant, caption }) => ({
      id,
      state,
      variant,
      strings: caption ? { caption: tx(caption) } : undefined,
    })),
  }
}

function pageButton(
  id: PageButton,
  config: HealthcheckDocument['print'],
  tx: Translate,
): Sent<ActionControl> | undefined {
  if (!config?.show) return undefined
  const strings = config.caption ? { caption: tx(config.caption) } : undefined
  return { id, state: ActionState.Enabled, icon: config.icon, strings }
}
