import type { ContextLogger, Device } from '#device'
import type { FlowProcedure } from '#engine'
import { DeviceQueryField } from '#shared'
import type { JourneyNotifications, ShellEvents } from '../../journey.ts'
import { askForPermissions, closeWithBack, createFlowLogger, loadIfThere, readOr } from '../../toolkit/index.ts'
import { type PrintConfiguration, type PrintTemplateParam, printDocument } from './print-document.ts'
import { resolvePrintPlaceholders, substitutePrintPlaceholders } from './print-placeholders.ts'

export interface PrintFlowInput {
  /** Takes the place of the configured template. */
  store?:
    | (Partial<Pick<PrintConfiguration, 'templateHTML' | 'params' | 'previewBeforePrintSeconds' | 'fileName'>> & {
        dateLocale?: string | undefined
      })
    | undefined
  /** What the places of the template are filled from. */
  schemeLessInput: unknown
  device: Device
  logger: ContextLogger
  /** Not read. */
  channel?: string | undefined
}

/** Caption keys of the view. */
enum PrintDialogTextKey {
  DialogMessage = 'print_dialog_message_caption',
  DismissButtonCaption = 'print_dialog_dismiss_button_caption',
  OpenButtonCaption = 'print_dialog_open_button_caption',
}

/** What they say where the document has no words for them. */
const plainWords = {
  [PrintDialogTextKey.DialogMessage]: 'Your document is ready to print.',
  [PrintDialogTextKey.DismissButtonCaption]: 'Close',
  [PrintDialogTextKey.OpenButtonCaption]: 'Print',
}

const log = createFlowLogger(printDocument.name)

/** Fills a document with what is known, and has the customer print it. */
export const printFlow: FlowProcedure<PrintFlowInput, void, ShellEvents, JourneyNotifications> = async toolkit => {
  const { action, input, strings, tx, view, views } = toolkit
  const { store, schemeLessInput, device, logger } = input
  log.log(`${printDocument.name} flow start`)
  const configuration = await action(loadIfThere(printDocument))
  strings({ english: plainWords })
  strings(configuration.strings)

  const { params, templateHTML = '' } = store ?? configuration
  const dateNow = store?.dateLocale ? new Date().toLocaleDateString(store.dateLocale) : new Date().toISOString()
  const values = resolvePrintPlaceholders({
    params: Array.isArray(params) ? (params as PrintTemplateParam[]) : [],
    input: { schemeLessInput, dateNow },
    html: templateHTML,
  })

  const permissionsListForRequest = await action(requiredPermissions(configuration, device))
  if (permissionsListForRequest.length > 0) {
    await askForPermissions(toolkit, { device, permissionsListForRequest, logger })
  }
  const page = view(0, views.PrintDocument, {
    html: substitutePrintPlaceholders(templateHTML || configuration.templateHTML || '', values),
    previewTimeSeconds: store?.previewBeforePrintSeconds ?? configuration.previewBeforePrintSeconds,
    fileName: store?.fileName ?? configuration.fileName,
    strings: {
      dialogMessage: tx(PrintDialogTextKey.DialogMessage),
      dismissButtonCaption: tx(PrintDialogTextKey.DismissButtonCaption),
      openButtonCaption: tx(PrintDialogTextKey.OpenButtonCaption),
    },
  })
  closeWithBack(() => page.done(undefined), page)
  await action(page)
}

async function requiredPermissions({ requiredPermissions }: PrintConfiguration, device: Device): Promise<string[]> {
  if (requiredPermissions.length === 0) return []
  const { OS, OSVersion } = DeviceQueryField
  const facts = await readOr(undefined, () => device.query([OS, OSVersion]))
  const version = Number(facts?.[OSVersion]?.split('/')[0])
  return requiredPermissions.flatMap(({ os, minOsVersion, maxOsVersion, permissionName }) => {
    const isMeant = os && os.toLowerCase() === facts?.[OS]?.toLowerCase()
    return isMeant && version && version >= minOsVersion && version <= maxOsVersion ? [permissionName] : []
  })
}
