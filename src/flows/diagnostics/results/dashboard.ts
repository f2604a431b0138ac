/*
 * Composes the dashboard above the diagnostics results from the session's categories and test
 * standings. Texts and permission settings are prepared once at creation, while standings are read
 * at each call. Before a run only the basic input is returned. After one, critical suggestions
 * take precedence; without them the categories are judged one by one and counted into a status
 * such as "3 of 4".
 */
import type { IconDescriptor } from '#contracts'
import { Severity } from '#shared'
import { hasMissingPermissions, loadDomainConfiguration, permissionsDocument } from '../../toolkit/index.ts'
import type { DiagnosticsSession } from '../session.ts'
import { DiagnosticsTextKey as Key } from '../text-keys.ts'
import type { DiagnosticsCategorySummary } from './diagnostics-category-summaries.ts'

/** What the summary says of the phone as a whole. */
export async function createDiagnosticsDashboard(session: DiagnosticsSession) {
  const { categories, device, document, standings, toolkit } = session
  const { icons } = document
  const all = categories.map(({ id, title = '' }) => ({ categoryId: id, name: title }))
  // The full list of categories stands in only when the document has no list at all; an empty list
  // stays empty, and then only failed categories are added to it.
  const { icons: marks = {}, listStrings: chosen = all } = document.dashboard ?? {}
  const { tx } = toolkit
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
    // Later spreads win: the state adds to the common defaults, and the caller's extra members can
    // replace any of them.
    return { ...scanButton, statusIcon: preRunIcon, showLoader: false, ...state, ...extra }
  }

  // The keys are the verdicts of judgeCategory, and each look is spread into a list entry as it
  // is. A category that lacks permission leads to a retest, the others to their details.
  const looks = {
    missing: {
      permissionIndication: tx(Key.DashboardStatusMissingPermissions),
      icon: marks.missingPermission,
      event: 'retest',
    },
    failed: {
      permissionIndication: tx(Key.DashboardStatusFailed),
      icon: marks.failure,
      event: 'categorySelected',
    },
    good: {
      permissionIndication: tx(Key.DashboardStatusOK),
      icon: marks.success,
      event: 'categorySelected',
    },
  }

  /** How a category is in which nothing is urgent. There is nothing to say where none of its tests has run. */
  async function judgeCategory(categoryId: string): Promise<keyof typeof looks | undefined> {
    const tests = categories.find(({ id }) => id === categoryId)?.tests ?? []
    const needed = tests.flatMap(({ requiredPermissions = [] }) => requiredPermissions)
    // Checked before the results, so a missing permission outweighs a failed test and shows even
    // where nothing has run. Categories that need no permission skip the query.
    if (needed.length > 0 && (await hasMissingPermissions(permissions, device, needed))) return 'missing'
    // One failure decides for the whole category; otherwise a single test that has run is enough
    // for "good".
    if (tests.some(({ id }) => standings.hasFailed(id))) return 'failed'
    return tests.some(({ id }) => standings.hasRun(id)) ? 'good' : undefined
  }

  return {
    getDashboardInput,

    /** After a run: what is urgent, or else that all is well. */
    async prepareDashboard(runStarted: boolean, summaries: readonly Pick<DiagnosticsCategorySummary, 'suggestions'>[]) {
      const input = getDashboardInput(runStarted)
      if (!runStarted) return input
      const suggestions = summaries.flatMap(each => each.suggestions)
      // Only critical suggestions count as alerts. One gives the singular text, three give the
      // plural with the number 3, and in both cases the categories are not judged at all.
      const alertCount = suggestions.filter(({ severity }) => severity === Severity.Critical).length
      const { failure, goToIcon: goToCatIcon, success } = marks
      const after = { ...input, goToCatIcon, contentIcon: icons.content_starting_screen_icon }
      const alertsIcon = icons.category_summary_dashboard_alerts_icon
      if (alertCount > 0) {
        const key =
          alertCount > 1
            ? Key.CategorySummaryDashboardAlertsPluralStatus
            : Key.CategorySummaryDashboardAlertsSingularStatus
        return { ...after, warningIcon: failure, status: tx(key, { alertCount }), statusIcon: alertsIcon }
      }

      // The document need not list every category, but what has failed is always named.
      const others = categories
        .filter(({ id }) => !chosen.some(({ categoryId }) => categoryId === id))
        .filter(({ tests }) => tests.some(({ id }) => standings.hasFailed(id)))
        .map(({ id, title = '' }) => ({ categoryId: id, name: title }))
      const listed = [...chosen, ...others]
      // The judgements run side by side, but their results keep the order of the list, which is
      // why the place can be used to look up each state below.
      const states = await Promise.all(listed.map(each => judgeCategory(each.categoryId)))
      const listStrings = listed.flatMap(({ categoryId, name }, place) => {
        const state = states[place]
        // A category without a state yields an empty array, which flatMap drops from the list.
        return state ? [{ name: tx(name), categoryId, ...looks[state] }] : []
      })
      // Counts the entries shown, not the categories listed. With five listed, one of them
      // untested, three good and one failed, the status says 3 of 4.
      const total = listStrings.length
      // Nothing to show means that no listed category has run or lacks a permission, so the status
      // text from before the run is used again.
      if (total === 0) return { ...after, status: tx(Key.DiagnosticsDashboardPreRunStatus) }
      const good = states.filter(state => state === 'good').length
      // Stands in when the document configures no success mark.
      const listIcon: IconDescriptor = success ?? { icon: 'check', iconType: 'material' }
      return {
        ...after,
        goodDescription: {
          description: good === total ? tx(Key.CategorySummaryDashboardDescription) : undefined,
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
