import type { IconDescriptor } from '#contracts'
import { apiRoot, type Device } from '#device'
import { deferred, FlowExitCode, whenAborted } from '#shared'
import type { JourneyFlow } from '../../journey.ts'
import {
  createBackStages,
  createPreloaderHelper,
  createSharedFlowsReporter,
  loadDomainConfiguration,
  onPress,
  showPromptConfig,
} from '../../toolkit/index.ts'
import { createRereading, readWithConsent } from '../read-with-consent.ts'
import { phone } from '../settings/reading.ts'
import { applicationManagementDocument } from './application-management-document.ts'
import { readUsedApps } from './used-apps.ts'

/** Which apps it is about. */
export enum ApplicationManagementContext {
  Unused,
  Recent,
}

export interface ApplicationManagementInput {
  managementContext?: ApplicationManagementContext
  /** The days after which an app counts as unused, where not the document's hold. */
  recentUsedThreshold?: number
  closeButtonIcon?: IconDescriptor | undefined
}

/** What the notices say where the document has no words for them. */
const plainWords = {
  app_mgmt_emptied_title: 'Nothing left to delete',
  app_mgmt_kept_title: 'Not everything was deleted',
  app_mgmt_kept_description: 'Still on your phone: ${names}$',
  app_mgmt_kept_close_caption: 'OK',
}

const session = 'applicationManagementSessionGuid'

/** The customer makes room on the phone by deleting apps. */
export const applicationManagementFlow: JourneyFlow<ApplicationManagementInput> = async toolkit => {
  const { action, input, signal, strings, tx, view, views } = toolkit
  const { closeButtonIcon, logger, managementContext = ApplicationManagementContext.Unused } = input
  const device = input.device ?? apiRoot.api.deviceManager.defaultDevice
  const context = managementContext === ApplicationManagementContext.Recent ? 'recent' : 'unused'
  createPreloaderHelper(toolkit).show({ information: '' })
  const reporter = createSharedFlowsReporter(logger)
  reporter.createContext(session)
  whenAborted(signal, () => {
    reporter.logAppMgmtFlowEnd()
    reporter.removeContext(session)
  })

  const document = await action(loadDomainConfiguration(applicationManagementDocument))
  const readApps = async () => {
    const { recentUsedThreshold = document.recentUsedThreshold } = input
    const apps = (await readUsedApps(device, recentUsedThreshold))[context]
    return apps.map(({ packageName, label, size }) => ({ id: packageName, name: label, size }))
  }
  strings({ english: plainWords })
  const description = `app_mgmt_description_${context}`
  const captions = { appBar: `app_mgmt_title_bar_${context}`, title: 'app_mgmt_title', description }
  const page = { device, logger, captions, name: applicationManagementDocument.name, document }
  const applications = await readWithConsent(toolkit, page, readApps)
  if (!applications) return { exitCode: FlowExitCode.Close }

  reporter.logAppMgmtFlowStart(
    context,
    applications.reduce((sum, { size }) => sum + size, 0),
    applications.map(({ name, size }) => ({ appName: name, appSize: size })),
  )
  const list = view(0, views.ApplicationManagement, {
    strings: {
      title: tx('app_mgmt_title'),
      description: tx(description),
      select_all: tx('app_mgmt_select_all'),
      selected_total_caption: tx('app_mgmt_selected_total_caption'),
      action_caption: tx('app_mgmt_action_caption'),
    },
    actionAvailable: true,
    applications,
    closeButtonIcon,
  })
  let listed = applications
  const emptied = deferred<void>()
  const showApps = createRereading(readApps, apps => {
    listed = apps
    list.updateIfShown({ applications: apps })
    if (apps.length === 0) emptied.resolve()
  })
  list.on('refresh', () => showApps())
  list.on(
    'deleteApplications',
    onPress(toolkit, async ({ appIds }) => {
      const chosen = appIds.flatMap(id => listed.find(app => app.id === id) ?? [])
      list.updateIfShown({ actionAvailable: false })
      const deleted = new Set<string>()
      for (const { id } of chosen) if (!signal.aborted && (await deleteApp(device, id))) deleted.add(id)
      await showApps(() => listed.filter(({ id }) => !deleted.has(id)))
      list.updateIfShown({ actionAvailable: true })
      const kept = chosen.filter(({ id }) => listed.some(app => app.id === id)).map(({ name }) => name)
      if (kept.length > 0) await tell('app_mgmt_kept_title', 'app_mgmt_kept_description', { names: kept.join(', ') })
    }),
  )
  if (listed.length === 0) emptied.resolve()
  const stages = createBackStages(toolkit)
  stages.answer(() => list.done(undefined), list.signal)
  await action(Promise.race([list, emptied.promise]))
  if (listed.length === 0) await tell('app_mgmt_emptied_title')
  return {}

  async function tell(title: string, description = '', values = {}): Promise<void> {
    const options = [{ id: 'close', caption: 'app_mgmt_kept_close_caption', level: 'primary' }]
    const open = new AbortController()
    const pending = stages.back(open.signal)
    await showPromptConfig({ title, description, options }, toolkit, { values, pending })
    open.abort()
  }
}

/** Asks the phone, which asks the customer, and answers whether it did so. Whoever says no to one app may still mean the others. */
async function deleteApp(device: Device, packageName: string): Promise<boolean> {
  try {
    await phone(device).packageManager.deleteApp(packageName)
    return true
  } catch (error) {
    console.warn(`"${packageName}" was not deleted: ${error}`)
    return false
  }
}
