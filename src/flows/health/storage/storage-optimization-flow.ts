import { filesize } from 'filesize'
import { apiRoot, StorageContentKind } from '#device'
import { createTemplateScope, FlowExitCode, localNumbers } from '#shared'
import type { JourneyFlow } from '../../journey.ts'
import {
  createBackStages,
  createPreloaderHelper,
  createSharedFlowsReporter,
  loadDomainConfiguration,
  onPress,
} from '../../toolkit/index.ts'
import { ApplicationManagementContext, applicationManagementFlow } from '../applications/application-management-flow.ts'
import { createRereading, readWithConsent } from '../read-with-consent.ts'
import { phone } from '../settings/reading.ts'
import { storageOptimizationDocument } from './storage-optimization-document.ts'
import { AppsItem, readStorageUsage } from './storage-usage.ts'

/** What it says where its document has no words for it. */
const plainWords = {
  storage_optimization_hidden_apps_title: "How big each app is stands in your phone's settings.",
  storage_optimization_others_with_apps_caption: 'Apps, system and other files',
}

/** The customer sees what takes up the phone's storage, and goes where there is something to clear. */
export const storageOptimizationFlow: JourneyFlow = async toolkit => {
  const { action, event, externalEvent, input, strings, tx, view, views } = toolkit
  const { logger } = input
  const device = input.device ?? apiRoot.api.deviceManager.defaultDevice
  createPreloaderHelper(toolkit).show({ information: '' })
  const reporter = createSharedFlowsReporter(logger)
  const document = await action(loadDomainConfiguration(storageOptimizationDocument))
  const { closeButtonIcon } = document.storageIcons
  strings({ english: plainWords })
  const readUsage = () => readStorageUsage(device, document, tx)
  const title = 'storage_optimization_appbar_title'
  const captions = {
    appBar: title,
    title: 'storage_optimization_title',
    description: 'storage_optimization_description',
  }
  const page = { device, logger, captions, name: storageOptimizationDocument.name, document }
  const usage = await readWithConsent(toolkit, page, readUsage)
  if (usage) await showUsage(usage)
  reporter.logStorageOptimizationFlowEnd()
  externalEvent('storageOptimizationEnd', {})
  return usage ? {} : { exitCode: FlowExitCode.Close }

  async function showUsage(first: NonNullable<typeof usage>): Promise<void> {
    const describe = ({ total, used, free, tellsApps, itemList }: typeof first) => ({
      strings: {
        storage_optimization_bar_chart_title: tx(
          'storage_optimization_bar_chart_title',
          createTemplateScope({
            total,
            used,
            free,
            filesize: (bytes: number, look?: object) => localNumbers(filesize(bytes, look)),
          }),
        ),
        storage_optimization_files_subtitle: tx('storage_optimization_all_files_title'),
        storage_optimization_apps_subtitle: tx(
          tellsApps ? 'storage_optimization_apps_title' : 'storage_optimization_hidden_apps_title',
        ),
      },
      designCapacity: total,
      itemList,
    })
    const shown = view(0, views.StorageOptimization, { ...describe(first), closeButtonIcon })
    const stages = createBackStages(toolkit)
    stages.answer(() => shown.done(undefined), shown.signal)
    const refresh = createRereading(readUsage, latest => shown.updateIfShown(describe(latest)))
    shown.on('refresh', () => refresh())
    shown.on(
      'action',
      onPress(toolkit, async ({ itemId }) => {
        reporter.logStorageOptimizationFlowUserAction(itemId)
        if (itemId === AppsItem.Older || itemId === AppsItem.Recent) {
          const { Recent, Unused } = ApplicationManagementContext
          const managementContext = itemId === AppsItem.Recent ? Recent : Unused
          const { recentAppUsageThreshold: recentUsedThreshold } = document
          const given = { ...input, device, recentUsedThreshold, managementContext, closeButtonIcon }
          await stages.run(applicationManagementFlow, given, { events: ['setAppTitle', 'toggleDeviceInfoPanel'] })
          event('setAppTitle', { title: tx(title) })
        } else await openContent(itemId)
        void refresh()
      }),
    )
    await shown
  }

  /** The phone has places of its own to look at files. */
  async function openContent(itemId: string): Promise<void> {
    const { storage } = phone(device)
    const { Audio, Documents, Image, Video } = StorageContentKind
    const kind = Number(itemId)
    if (kind === Video || kind === Image) await storage.openDeviceGallery()
    else if (kind === Audio) await storage.openFileManagerAudio()
    else if (kind === Documents) await storage.openDeviceFileManager()
  }
}
