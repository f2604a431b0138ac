import type { LegacyDocument } from './legacy-document.ts'
import type { LegacyProcessHandlerData } from './legacy-process-input.ts'

/** The box that is meant where nothing says which. */
const usualBox = '29'

/** The address of the page that runs a process. */
export function buildLegacyProcessUrl(
  handlerData: LegacyProcessHandlerData,
  { tabs }: Pick<LegacyDocument, 'tabs'>,
  tabId: string,
  applicationSessionGuid: string,
  frameworkId: string,
  language = '',
): string {
  const { processUrl, processVars, checkCaps = '', skipDeviceRecognition = false, sendLegacyLog } = handlerData
  if (handlerData.useRawUrl) return processUrl
  const { root, host } = resolveRoot(processUrl)
  const tab = tabId ? tabs.find(({ kitId }) => kitId === tabId) : tabs[0]
  const variables = {
    process: processUrl,
    processVars,
    checkCaps,
    skipDeviceRecognition,
    applicationSessionGuid,
    frameworkId,
    language,
    sendLegacyLog: typeof sendLegacyLog === 'boolean' ? sendLegacyLog : true,
  }
  const settings = [
    `qorboxid=${handlerData.legacyKitId || tab?.legacyKitId || usualBox}`,
    tab?.legacyTargetPort && `legacyTargetPort=${tab.legacyTargetPort}`,
    tab?.legacySourcePort && `legacySourcePort=${tab.legacySourcePort}`,
    'qorsetfile=client/HomeSettings.ini',
    'IPCProcessFile=RetailDockyraWrapper.js',
    // The page reads it as it stands.
    `IPCProcessVars=${JSON.stringify(variables)}`,
    host && `qorhost=${host}`,
  ]
  const container = handlerData.containerNpp || 'FennochProcessContainer.npp'
  return `${root}brontal/apps/${container}/?${settings.filter(Boolean).join('&')}`
}

/** Where the earlier system's files lie: where the build says, else where the process does. */
function resolveRoot(processUrl: string): { root: string; host: string } {
  const host: string = import.meta.env.QOR_LEGACY_HOST_URL ?? ''
  const root: string | undefined = import.meta.env.QOR_LEGACY_ROOT_URL
  if (root) return { root, host }
  const [, protocol = 'qor:', authority = ''] = /^([a-z][a-z\d+.-]*:)(?:\/\/([^/?#]*))?/i.exec(processUrl) ?? []
  if (protocol.startsWith('qor:')) return { root: 'qor://', host }
  const processHost = `${protocol}//${authority}/`
  return { root: `${processHost}qorroot/`, host: processHost }
}

/** Configuration may name pages of processes, but no code to run. */
export function isLegacyPage(address: string): boolean {
  return /^(qor|https?):/i.test(address)
}
