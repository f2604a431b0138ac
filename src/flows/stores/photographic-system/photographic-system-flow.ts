import type { Sent } from '#contracts'
import type { TableCell, TableViewView } from '#contracts/cards'
import { apiRoot } from '#device'
import type { Translate } from '#engine'
import { ActionState, deferred, ValidationType } from '#shared'
import { WebSharePromptType, webShareDocument } from '../../history/reports/web-share-document.ts'
import type { FlowResult, JourneyFlow, JourneyToolkit } from '../../journey.ts'
import {
  createFlowLogger,
  createPreloaderHelper,
  loadDomainConfiguration,
  onPress,
  type PromptConfig,
  Slot,
  showPromptConfig,
  textPromptInput,
  unlessBack,
} from '../../toolkit/index.ts'
import { groupPhotos, type PhotoSession } from './photo-sessions.ts'
import { type PhotographicSystemDocument, photographicSystemDocument } from './photographic-system-document.ts'
import { createZipArchive } from './zip-archive.ts'

enum PhotographicSystemTextKey {
  Title = 'photographic_system_result_title',
  Description = 'photographic_system_result_description',
  NoResultsMessage = 'no_result',
  DownloadFolderNameFormat = 'download_folder_name_format',
  DownloadFilesNameFormat = 'download_files_name_format',
  DownloadZipFileNameFormat = 'download_zip_file_name_format',
  MissingTitle = 'photos_missing_title',
  MissingDescription = 'photos_missing_description',
  MissingClose = 'photos_missing_close',
}

/** Captions that the document may lack. */
const plainWords = {
  [PhotographicSystemTextKey.MissingTitle]: 'Some photos are missing',
  [PhotographicSystemTextKey.MissingDescription]: "The others were saved. These couldn't be loaded: ${missing}$",
  [PhotographicSystemTextKey.MissingClose]: 'Close',
}

export enum PhotographicSystemPromptResult {
  Done = 'Done',
  NoPromptConfiguration = 'NoPromptConfiguration',
}

/** The photos that a store has taken of one phone. */
interface PhonePhotos {
  imei: string
  sessions: PhotoSession[]
}

const log = createFlowLogger(photographicSystemDocument.name)

/** Shows clerks the photos that their store has taken of a phone, and hands them over as files. */
export const photographicSystemFlow: JourneyFlow<object, FlowResult> = async toolkit => {
  const { strings } = toolkit
  log.flowStart()
  const preloader = createPreloaderHelper(toolkit)
  preloader.show()
  const loaded = await unlessBack(
    toolkit,
    Promise.all([loadDomainConfiguration(photographicSystemDocument), loadDomainConfiguration(webShareDocument)]),
  )
  if (!loaded) return { exitCode: PhotographicSystemPromptResult.Done }
  const [document, share] = loaded
  strings({ english: plainWords })
  strings(document.strings)
  strings(share.strings)
  const prompt = share.prompts.find(({ type }) => type === WebSharePromptType.IdentifierInput)
  if (!prompt) {
    log.logError(`There is no prompt "${WebSharePromptType.IdentifierInput}"`)
    return { exitCode: PhotographicSystemPromptResult.NoPromptConfiguration }
  }

  let found = await askForPhone(toolkit, prompt, document)
  while (found) {
    await showPhotos(toolkit, found, document)
    found = await askForPhone(toolkit, prompt, document, found.imei)
  }
  log.flowEnd()
  return { exitCode: PhotographicSystemPromptResult.Done }
}

/** Asks whose photos are wanted until they have been found. Nothing comes when the clerk has no more to ask for. */
async function askForPhone(
  toolkit: JourneyToolkit,
  prompt: PromptConfig,
  { profileId }: PhotographicSystemDocument,
  known = '',
): Promise<PhonePhotos | undefined> {
  const { action, on, tx, view, views } = toolkit
  const { autoFocus = false, required = false } = prompt.inputField ?? {}
  const asked = { autoFocus, required, validationFunction: ValidationType.IMEI, strings: { defaultValue: known } }
  const page = view(1, views.TextInputPrompt, { ...textPromptInput(prompt, tx, asked), keepShowing: true })
  const found = deferred<PhonePhotos | undefined>()
  const preloader = createPreloaderHelper(toolkit, Slot.Loader)
  on('back', () => found.resolve(undefined), page.signal)
  page.on(
    'dataInput',
    onPress(toolkit, async ({ input, optionId }) => {
      if (optionId === 'dismiss') return found.resolve(undefined)
      const imei = String(input).trim()
      preloader.show()
      try {
        const search = { searchParameters: { prefix: imei, profileId } }
        const { status, items } = await apiRoot.api.qorCloud.cloudStorage.listItemsWithoutURL(search)
        if (status !== 'OK') throw new Error(`The photos could not be listed: ${status}`)
        found.resolve({ imei, sessions: groupPhotos(items ?? []) })
      } finally {
        preloader.remove()
      }
    }),
  )
  return action(found.promise)
}

/** Lists the photos, and packs those that the clerk chooses, until they go back. */
async function showPhotos(
  toolkit: JourneyToolkit,
  { imei, sessions }: PhonePhotos,
  { table }: PhotographicSystemDocument,
): Promise<void> {
  const { action, on, tx, view, views } = toolkit
  const { Title, Description, NoResultsMessage, DownloadZipFileNameFormat } = PhotographicSystemTextKey
  const left = on('back')
  const hasCheckboxes = table.columns.some(({ key }) => key === 'checkbox')
  const columns = hasCheckboxes ? table.columns : [{ key: 'checkbox', caption: '' }, ...table.columns]
  const actions = (isBusy = false) =>
    table.actions
      .filter(({ state }) => state !== ActionState.Hidden && sessions.length > 0)
      .map(({ id, state, caption = '' }) => ({
        id,
        state: isBusy ? ActionState.Disabled : state,
        strings: { caption: tx(caption) },
      }))
  const page = view(1, views.TableView, {
    imei,
    strings: {
      title: tx(Title, { imei }),
      subtitle: tx(Description, { imei }),
      noResultsMessage: tx(NoResultsMessage),
    },
    table: {
      columns: columns.map(({ key, caption = '' }) => ({ key, caption: caption && tx(caption) })),
      rows: sessions.map(session => rowOf(session, columns)),
    },
    actions: actions(),
  })
  page.on(
    'action',
    onPress(toolkit, async ({ type, sessionIds }: TableViewView['events']['action']) => {
      if (type !== 'download') return
      const missing: string[] = []
      page.updateIfShown({ download: null, actions: actions(true) })
      try {
        const chosen = sessions.filter(({ id }) => sessionIds.includes(id))
        const folders = chosen.map(session => folderOf(session, imei, tx))
        const base64 = await createZipArchive({ folders }, path => missing.push(path))
        page.updateIfShown({ download: { base64, fileName: String(tx(DownloadZipFileNameFormat, { imei })) } })
        // It is handed over once.
        setTimeout(() => page.updateIfShown({ download: null }))
      } finally {
        page.updateIfShown({ actions: actions() })
      }
      if (missing.length > 0) await tellOfMissing(toolkit, missing, left)
    }),
  )
  await action(left)
}

async function tellOfMissing(toolkit: JourneyToolkit, paths: string[], left: Promise<unknown>): Promise<void> {
  const { MissingTitle: title, MissingDescription: description, MissingClose } = PhotographicSystemTextKey
  const options = [{ id: 'close', caption: MissingClose, level: 'primary' }]
  const values = { missing: paths.toSorted().join(', ') }
  await showPromptConfig({ title, description, options }, toolkit, { values, pending: left })
}

/** What the table shows of a session, in the order of its columns. */
function rowOf({ id, taken, process, photos }: PhotoSession, columns: { key: string }[]) {
  const cells: Record<string, Sent<TableCell>> = {
    checkbox: { type: 'Checkbox' },
    date: { type: 'Date', value: taken },
    process: { type: 'Text', value: process },
    images: { type: 'ImageLinkArray', value: photos },
  }
  return { id, ...Object.fromEntries(columns.flatMap(({ key }) => (cells[key] ? [[key, cells[key]]] : []))) }
}

function folderOf({ id, date, process, photos }: PhotoSession, imei: string, tx: Translate) {
  const { DownloadFolderNameFormat, DownloadFilesNameFormat } = PhotographicSystemTextKey
  return {
    name: String(tx(DownloadFolderNameFormat, { date: date.replaceAll('/', '-'), id, process, imei })),
    files: photos.map(({ url, caption: side }) => ({
      url,
      fileName: String(tx(DownloadFilesNameFormat, { side, date, process, extension: extensionOf(url), imei })),
    })),
  }
}

function extensionOf(url: string): string {
  const [path = ''] = url.split(/[#?]/)
  return /\.([^./]*)$/.exec(path)?.[1]?.trim() ?? ''
}
