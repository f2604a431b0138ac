import type { IFrameView } from '#contracts/cards'
import { apiRoot } from '#device'
import { isRecord, sleep, whenAborted } from '#shared'
import type { Predicate } from '../../eligibility/configured-predicate.ts'
import { createTimelineClient } from '../../history/timeline-client.ts'
import type { FlowResultsProvider, JourneyFlow } from '../../journey.ts'
import {
  createFlowLogger,
  createPreloaderHelper,
  getDeviceLanguage,
  loadIfThere,
  openAddress,
  readOr,
  Slot,
  unlessBack,
} from '../../toolkit/index.ts'
import { iframeDocument } from './iframe-document.ts'
import { type ExtractionMap, ExtractionResult, objectExtractionFlow } from './object-extraction.ts'

interface IframeInput {
  iframeProps?: IFrameView['input']['props']
  continueButtonCaption?: string
  provider?: FlowResultsProvider
  /** Tells the page which journey led to it. */
  useContext?: boolean
  /** The page shows only where this holds. */
  predicate?: Predicate
  openInBrowser?: boolean
  navigateWebview?: boolean
  browserLinking?: boolean
  /** What of the phone's last hour the page is told, by the name of the parameter. */
  timelineExtractionParams?: ExtractionMap
}

const log = createFlowLogger('iframe')
const hour = 60 * 60 * 1000

/** Shows a page of the web: in the app, in its place, or in the phone's browser. */
export const iframeFlow: JourneyFlow<IframeInput, object> = async toolkit => {
  const { action, event, input, on, tx, view, views } = toolkit
  const { browserLinking, continueButtonCaption = '', decision, iframeProps = {}, navigateWebview, predicate } = input
  const device = input.device ?? apiRoot.api.deviceManager.defaultDevice
  const [document, language] = await Promise.all([loadIfThere(iframeDocument), getDeviceLanguage(device)])
  toolkit.strings(document.strings)
  if (decision && !decision.makeDecision(true, predicate)) return {}
  createPreloaderHelper(toolkit).show()
  event('toggleAppBar', { show: false })
  whenAborted(toolkit.signal, () => event('toggleAppBar', { show: true }))

  const { src: given = '', srcDoc } = iframeProps
  const { strings, defaultLanguage = '' } = document
  const named = strings[language]?.[given] ?? strings[defaultLanguage]?.[given] ?? given
  const src = named && (await unlessBack(toolkit, addParameters(new URL(named))))
  if (src === undefined) return {}
  if (!src && !srcDoc) log.logError('No src or srcDoc provided to iframe flow')

  if (browserLinking && src) {
    openAddress(device, src)
    await action(sleep(2000))
    return {}
  }
  const leaves = input.openInBrowser && navigateWebview
  const page = view(
    Slot.Page,
    views.IFrame,
    leaves
      ? { props: { src }, navigateWebview }
      : { props: { ...iframeProps, src }, continueButtonCaption: continueButtonCaption && tx(continueButtonCaption) },
  )
  on('back', () => page.done(undefined))
  await action(page)
  return {}

  async function addParameters(address: URL): Promise<string> {
    const { context } = input.provider?.main ?? {}
    const session = isRecord(context) ? context : undefined
    if (!session) log.log('no session context passed to iFrame flow')
    if (input.useContext && session) {
      address.searchParams.set('session.id', String(session.id))
      address.searchParams.set('session.type', String(session.type))
    }
    const extractionMap = input.timelineExtractionParams
    if (extractionMap && session) {
      const facts = await readOr({}, () => readHistory(extractionMap))
      for (const [name, value] of Object.entries(facts)) {
        address.searchParams.set(name, String(value))
      }
    }
    return address.href
  }

  async function readHistory(extractionMap: ExtractionMap): Promise<Record<string, unknown>> {
    const client = await createTimelineClient(device, tx, toolkit.strings)
    const { frameworkId } = await apiRoot.api.host.getFrameworkInfo().promise()
    const earliest = new Date(Date.now() - hour).toISOString()
    const sessions = await client.getTimeline({ device: { frameworkId }, time: { earliest } })
    const { result, extractedParams } = await toolkit
      .action(toolkit.flow(objectExtractionFlow, { extractionMap, schemeLessInput: { sessions } }))
      .then(outcome => outcome ?? { result: ExtractionResult.Failed, extractedParams: {} })
    return result === ExtractionResult.Failed ? {} : extractedParams
  }
}
