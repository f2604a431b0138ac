import type { Device } from '#device'
import { debugLog } from '#shared'
import type { JourneyToolkit } from '../journey.ts'
import {
  askForPermissions,
  hasMissingPermissions,
  loadDomainConfiguration,
  type PermissionsFlowInput,
  permissionsDocument,
  readOr,
  showPromptConfig,
  translateOrEmpty,
  unlessBack,
} from '../toolkit/index.ts'

const log = debugLog('qor:apps:health')

/** What the notice says where the page's document has no words for it. */
const plainWords = {
  unreadable_title: 'We can’t look into that',
  unreadable_refused_description:
    'To show what takes up space, Quillor has to see which apps you use. You can allow it now.',
  unreadable_description: 'Your phone doesn’t tell apps what takes up its space. Its own settings do.',
  unreadable_allow_caption: 'Allow',
  unreadable_close_caption: 'Not now',
}

/** How long the phone may take to look at all that it holds, in milliseconds. */
const patience = 30_000

interface Page {
  device: Device
  logger: PermissionsFlowInput['logger']
  /** What the page is called on the home screen, and what it says of itself, by caption keys. */
  captions: { appBar: string; title: string; description: string }
  /** The page's document. */
  name: string
  document: { requiredPermissions: string[]; strings: Record<string, Record<string, string>> }
}

/**
 * Asks for the permissions that a page needs and reads what it is about. Where the phone won't tell, the customer learns why and
 * may think again. Answers nothing when they have had enough.
 */
export async function readWithConsent<Value>(
  toolkit: JourneyToolkit,
  { device, logger, captions, name, document }: Page,
  read: () => Promise<Value>,
): Promise<NonNullable<Value> | undefined> {
  const { event, on, strings, tx, view, views } = toolkit
  strings({ english: plainWords })
  strings(document.strings)
  event('setAppTitle', { title: tx(captions.appBar) })
  const { requiredPermissions: permissionsListForRequest } = document
  const isMissing = async () =>
    hasMissingPermissions(await loadDomainConfiguration(permissionsDocument), device, permissionsListForRequest)
  const hasToAsk = await unlessBack(toolkit, readOr(false, isMissing))
  if (hasToAsk === undefined) return undefined
  // What the questions are about can be read below them.
  const texts = { title: translateOrEmpty(captions.title, tx), description: translateOrEmpty(captions.description, tx) }
  const intro = hasToAsk ? view(0, views.JourneyIntro, { strings: texts, options: [] }) : undefined
  for (;;) {
    const request = { device, logger, permissionsListForRequest, flowId: name }
    const isAllowed =
      permissionsListForRequest.length === 0 || (await unlessBack(toolkit, askForPermissions(toolkit, request)))
    if (isAllowed === undefined) return undefined
    intro?.updateIfShown({ isLoading: true })
    const reading = device.api.qorFramework.ensureFrameworkReady().promise().then(read)
    reading.catch(error => log('%s could not read the phone: %O', name, error))
    const outcome = await unlessBack(
      toolkit,
      readOr('unreadable' as const, () => reading, patience),
    )
    if (outcome !== 'unreadable') return outcome
    intro?.updateIfShown({ isLoading: false })
    const close = { id: 'close', caption: 'unreadable_close_caption', level: isAllowed ? 'primary' : 'alternative' }
    const notice = {
      title: 'unreadable_title',
      description: isAllowed ? 'unreadable_description' : 'unreadable_refused_description',
      options: isAllowed ? [close] : [close, { id: 'allow', caption: 'unreadable_allow_caption', level: 'primary' }],
    }
    const answer = await showPromptConfig(notice, toolkit, { pending: on('back') })
    if (answer !== 'allow') return undefined
  }
}

/**
 * Has a page read anew what it is about, as often as that may have changed. Readings may overlap: one that the phone refuses, or
 * that comes after a newer one, changes nothing. Whoever knows better then says what to show instead of a refused one.
 */
export function createRereading<Value>(read: () => Promise<Value>, show: (value: Value) => void) {
  let begun = 0
  let shown = 0
  return async (whenRefused?: () => Value): Promise<void> => {
    begun += 1
    const own = begun
    const value = (await readOr(undefined, read, patience)) ?? whenRefused?.()
    if (value === undefined || own < shown) return
    shown = own
    show(value)
  }
}
