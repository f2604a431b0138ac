import type { IconDescriptor } from '#contracts'
import type { Device } from '#device'
import type { Translate } from '#engine'
import { Severity } from '#shared'
import { hasMissingPermissions, loadDomainConfiguration, permissionsDocument } from '../../toolkit/index.ts'
import type { DiagnosticsConfiguration } from '../diagnostics-document.ts'
import { DiagnosticsTextKey as Key } from '../text-keys.ts'
import type { DiagnosticsCategorySummary } from './diagnostics-category-summaries.ts'

type Summaries = readonly Pick<DiagnosticsCategorySummary, 'id' | 'suggestions' | 'tests'>[]

/** What the summary says of the phone as a whole. */
export async function createDiagnosticsDashboard(
  { dashboard, icons }: Pick<DiagnosticsConfiguration, 'dashboard' | 'icons'>,
  tx: Translate,
  device: Device,
) {
  const permissions = await loadDomainConfiguration(permissionsDocument)
  const preRunIcon = icons.category_summary_dashboard_prerun_icon
  const scanButton = {
    scanButtonCaption: tx(Key.DiagnosticsScanButtonCaption),
    scanButtonIcon: icons.category_summary_dashboard_prerun_scan_button_icon,
  }

  function getDashboardInput(runStarted: boolean, extra: object = {}) {
    const state = runStarted
      ? {
          title: tx(Key.DiagnosticsDashboardTitle),
          status: tx(Key.DiagnosticsDashboardInProgressStatus),
          atLeastOnePermissionIsMissing: false,
        }
      : {
          title: tx(Key.DiagnosticsDashboardPreRunTitle),
          description: tx(Key.DiagnosticsDashboardPreRunDescription),
          status: tx(Key.DiagnosticsDashboardPreRunStatus),
          contentIcon: icons.content_starting_screen_icon,
          clickable: true,
        }
    return { ...scanButton, statusIcon: preRunIcon, showLoader: false, ...state, ...extra }
  }

  /** A category of a phone in good shape: looked into, or still waiting for a permission. */
  async function listCategory({ categoryId, name }: { categoryId: string; name: string }, summaries: Summaries) {
    const tests = summaries.find(({ id }) => id === categoryId)?.tests ?? []
    const needed = tests.flatMap(({ requiredPermissions = [] }) => requiredPermissions)
    const isMissing = needed.length > 0 && (await hasMissingPermissions(permissions, device, needed))
    return {
      name: tx(name),
      categoryId,
      permissionIndication: tx(isMissing ? Key.DashboardStatusMissingPermissions : Key.DashboardStatusOK),
      icon: isMissing ? dashboard?.icons.missingPermission : dashboard?.icons.success,
      event: isMissing ? 'retest' : 'categorySelected',
    }
  }

  return {
    getDashboardInput,

    /** After a run: what is urgent, or else that all is well. */
    async prepareDashboard(runStarted: boolean, summaries: Summaries) {
      const input = getDashboardInput(runStarted)
      if (!runStarted || !dashboard?.listStrings) return input
      const suggestions = summaries.flatMap(each => each.suggestions)
      const alertCount = suggestions.filter(({ severity }) => severity === Severity.Critical).length
      const { failure, goToIcon: goToCatIcon, success } = dashboard.icons
      const after = { ...input, goToCatIcon, contentIcon: icons.content_starting_screen_icon }
      const alertsIcon = icons.category_summary_dashboard_alerts_icon
      if (alertCount > 0) {
        const key =
          alertCount > 1
            ? Key.CategorySummaryDashboardAlertsPluralStatus
            : Key.CategorySummaryDashboardAlertsSingularStatus
        return { ...after, warningIcon: failure, status: tx(key, { alertCount }), statusIcon: alertsIcon }
      }

      const listStrings = await Promise.all(dashboard.listStrings.map(each => listCategory(each, summaries)))
      const good = listStrings.filter(({ event }) => event === 'categorySelected').length
      const total = listStrings.length
      const listIcon: IconDescriptor = success ?? { icon: 'check', iconType: 'material' }
      return {
        ...after,
        goodDescription: {
          description: tx(Key.CategorySummaryDashboardDescription),
          listStrings,
          goToCatIcon,
          listIcon,
        },
        status: tx(Key.DashboardDeviceGood, { good, total }),
        statusIcon: good < total ? alertsIcon : icons.category_summary_dashboard_good_icon,
      }
    },
  }
}
