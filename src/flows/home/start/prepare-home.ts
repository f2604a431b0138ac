import { apiRoot, type Device } from '#device'
import { DeviceQueryField, packageVersion, readDocument, within } from '#shared'
import {
  DockyraStorageKey,
  experimentContexts,
  getDeviceLanguage,
  homeStorage,
  loadDomainConfiguration,
  loadTheme,
  loadThirdPartyConfiguration,
  readOr,
  themeDocument,
} from '../../toolkit/index.ts'
import { connectivityTroubleshootingFlow, isConnected } from '../connectivity/connectivity-troubleshooting-flow.ts'
import { displayLanguage } from '../shell/display-language.ts'
import { type Home, log } from '../shell/home.ts'
import { homeDocument } from '../shell/home-document.ts'
import { type FrameworkInfo, mobileDockyraInput } from '../shell/home-input.ts'
import { createDockyraReporter, type DockyraReporter } from '../shell/home-reporter.ts'
import { createDeviceInfoHelper } from './device-info.ts'
import { reportPushUserProperties } from './push-user-properties.ts'

/** How long the customer waits, in milliseconds, for the two documents without which there is no app. */
const documentPatience = 60_000

/** Reads all that the home screen needs, with the loading view up, and reports the start of the app. */
export async function prepareHome(toolkit: Home['toolkit']): Promise<Home> {
  const { externalEvent, input, view, views, tx } = toolkit
  const reporter = createDockyraReporter()
  const device = apiRoot.api.deviceManager.defaultDevice
  // With its first answer the phone is there. Its network may take longer than all that it is asked meanwhile.
  await readOr(undefined, () => joinExperiments(reporter))
  const isOnline = isConnected(device)
  log.flowStart()

  const [language, framework] = await Promise.all([
    readOr('english', () => getDeviceLanguage(device)),
    readOr<FrameworkInfo, FrameworkInfo>({}, () => apiRoot.api.host.getFrameworkInfo().promise()),
    applyThemeStore(toolkit),
  ])
  // The first screen takes its place.
  view(0, views.Preloader, { information: '' })
  toolkit.language(language, ['english'])
  reporter.init(framework.frameworkId)
  const autoLaunchFlow = input?.autoLaunchFlow && { ...input.autoLaunchFlow }
  if (autoLaunchFlow?.logData) reporter.contextLogData(autoLaunchFlow.logData)

  // The phone tells about itself while the connection is tried.
  const { logger } = reporter
  const connection = toolkit.flow(connectivityTroubleshootingFlow, {
    version: packageVersion,
    device,
    logger,
    isOnline,
  })
  const isPreloaded = readOr(false, () => isPreloadedSystemApp(device))
  const deviceInfo = await createDeviceInfoHelper(device)
  reporter.deviceInfo(deviceInfo.logger.deviceInfo, deviceInfo.logger.networkInfo)
  await connection.catch(log.logError)

  const documents = await within(documentPatience, Promise.all([loadTheme(), loadDomainConfiguration(homeDocument)]))
  if (!documents) throw new Error('The phone does not give out the configuration')
  const [theme, document] = documents
  const { notificationsReportingProperties } = document
  if (notificationsReportingProperties) reportPushUserProperties(deviceInfo, notificationsReportingProperties)
  toolkit.strings(document.strings ?? {})
  const { launchCount, termsAccepted } = await countLaunch()
  reporter.launched(launchCount === 1, await isPreloaded, launchCount)
  toolkit.viewerParameters({ theme, ...displayLanguage(document.strings, language) })

  const { make, model } = deviceInfo.deviceInfo
  externalEvent('appVersion', { version: packageVersion })
  externalEvent('appLaunch', { count: launchCount })
  externalEvent('deviceInfo', { make: make.toLowerCase(), model: model.toLowerCase() })
  externalEvent('feedBackButton', { show: true })

  return {
    toolkit,
    device,
    deviceInfo,
    document,
    theme,
    reporter,
    input: mobileDockyraInput({ document, tx, deviceInfo: deviceInfo.deviceInfo, framework }),
    launchCount,
    termsAccepted,
    autoLaunchFlow,
    isIntroduced: false,
    isRestarted: false,
  }
}

/** Where experiments run, their configuration is merged into what is loaded from now on, and every record names them. */
async function joinExperiments(reporter: DockyraReporter): Promise<void> {
  if (!(await apiRoot.api.thirdPartyConfiguration.isFeatureEnabled())) return
  await loadThirdPartyConfiguration()
  reporter.addThirdPartyConfigurationContext(experimentContexts)
}

/** Gives the display its theme as early as the phone can tell it. The full one, with experiments, follows. */
async function applyThemeStore({ viewerParameters }: Home['toolkit']): Promise<void> {
  try {
    const store = await readOr(undefined, () => apiRoot.api.configuration.getStore(themeDocument.name).promise())
    viewerParameters({ theme: readDocument(themeDocument, store) })
  } catch (error) {
    log.logError(error)
  }
}

/** Counts this start of the app, and tells whether the customer had accepted the terms before it. */
async function countLaunch() {
  const storage = homeStorage()
  const [runCount, acceptedTerms] = await Promise.all([
    readOr(0, () => storage.getEntry(DockyraStorageKey.RunCount)),
    readOr(0, () => storage.getEntry(DockyraStorageKey.AcceptedTerms)),
  ])
  const launchCount = runCount + 1
  await readOr(undefined, () => storage.updateStorage({ [DockyraStorageKey.RunCount]: launchCount }))
  return { launchCount, termsAccepted: acceptedTerms === 1 }
}

/** Whether the phone came with the app. */
async function isPreloadedSystemApp(device: Device): Promise<boolean> {
  const { [DeviceQueryField.OS]: os } = await device.query([DeviceQueryField.OS])
  if (os?.toLowerCase() !== 'android') return false
  const { packageManager } = apiRoot.api
  return packageManager.isSystemApp(await packageManager.getPackageName())
}
