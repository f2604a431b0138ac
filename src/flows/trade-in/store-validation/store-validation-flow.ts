import { ServiceLocationStatus } from '#cloud'
import { apiRoot, type VantrelInstance } from '#device'
import { debugLog, InputType, ValidationType, whenAborted } from '#shared'
import type { FlowInput, JourneyFlow, JourneyToolkit } from '../../journey.ts'
import {
  createPreloaderHelper,
  defineReporter,
  loadDomainConfiguration,
  loadErrorHandling,
  record,
  showErrorPrompt,
  showPrompt,
} from '../../toolkit/index.ts'
import {
  type FoundStore,
  findStoreNearby,
  findStoreOfComputer,
  findUserName,
  keepLastStore,
  readLastStore,
} from './find-store.ts'
import { type StoreValidationDocument, storeValidationDocument } from './store-validation-document.ts'

const log = debugLog('qor:apps:storeValidation')

/** Caption keys of the question for a store's number. */
enum StoreValidationTextKey {
  Title = 'enter_store_id_title',
  ActionButton = 'enter_store_id_action_button',
  Label = 'enter_store_id_label',
  Placeholder = 'enter_store_id_placeholder',
}

const createStoreValidationReporter = defineReporter('storeValidationSessionGuide', {
  logStoreValidationStart: record('store_validation_start'),
  logStoreValidationEnd: record('store_validation_end', (storeId: string) => ({ storeId })),
})

export interface StoreValidationInput {
  storeId?: string | undefined
  computerName?: string | undefined
  /** The clerk signs in with the number of the store. */
  fetchFromUserEmail?: boolean | undefined
  /** Not read. */
  vantrel?: VantrelInstance | undefined
}

export type StoreValidationToolkit = JourneyToolkit<FlowInput & StoreValidationInput>

/** Finds out in which store the journey runs: by the phone's place, the computer, or whoever is there. */
export const storeValidationFlow: JourneyFlow<StoreValidationInput, { storeId: string }> = async toolkit => {
  const { cancel, input, on, signal, strings } = toolkit
  log(`${storeValidationDocument.name} flow start`)
  const reporter = createStoreValidationReporter(input.logger, signal)
  reporter.logStoreValidationStart()
  // What is done for a store can't be done without one.
  on('back', cancel)
  const preloader = createPreloaderHelper(toolkit)
  preloader.show()
  const document = await toolkit.action(loadDomainConfiguration(storeValidationDocument))
  const { options } = document
  strings(document.strings)

  let storeId = input.storeId ?? document.storeId
  let isCertain = options.skipLocation === true
  if (!options.skipLocation) {
    const nearby = await findStoreNearby(toolkit, document)
    isCertain = nearby !== undefined
    storeId = nearby?.storeId ?? storeId
    if (!storeId && options.useStoreIdFromCache) storeId = await toolkit.action(readLastStore())
  }
  if (input.fetchFromUserEmail) storeId = (await toolkit.action(findUserName())) ?? storeId
  if (input.isRestarted && options.skipValidationOnRestart) {
    return { storeId: String(input.logger.getContext('StoreId') ?? storeId ?? '') }
  }
  if (!isCertain || !storeId) {
    const ofComputer = await toolkit.action(
      findStoreOfComputer(input.computerName ?? document.computerName, input.logger),
    )
    storeId = ofComputer[0]?.storeId ?? storeId
    if (!options.skipUserInput) storeId = await askForStore(toolkit, document, storeId, ofComputer)
  }

  const found = storeId ?? ''
  if (found && !input.logger.getContext('StoreId')) input.logger.addContext({ StoreId: found })
  if (found && options.useStoreIdFromCache) void keepLastStore(found)
  reporter.logStoreValidationEnd(found)
  log(`${storeValidationDocument.name} flow end with storeId: ${found}`)
  return { storeId: found }
}

/** Asks for the number of the store until there is one. The store that is known already stands in the field. */
async function askForStore(
  toolkit: StoreValidationToolkit,
  document: StoreValidationDocument,
  known: string | undefined,
  ofComputer: FoundStore[],
): Promise<string> {
  const { action, event, signal, view, views, tx } = toolkit
  const { options, validation } = document
  const { Title, ActionButton, Label, Placeholder } = StoreValidationTextKey
  event('toggleHomeButton', { show: false })
  const showHomeButton = () => event('toggleHomeButton', { show: true })
  whenAborted(signal, showHomeButton)
  // Whoever is shown a store by its name only confirms it.
  let name = options.showStoreName ? ofComputer[0]?.name : undefined
  for (;;) {
    const prompt = view(0, views.TextInputPrompt, {
      title: tx(Title),
      options: [{ id: 'enterStore', caption: tx(ActionButton), level: 'primary' }],
      textInput: {
        id: 'enterStoreInput',
        autoFocus: false,
        required: true,
        variant: 'standard',
        strings: { label: tx(Label), placeholder: tx(Placeholder), defaultValue: name ?? known ?? '' },
        inputType: InputType.Text,
        validationFunction: ValidationType.StoreValidation,
        validationOptions: name ? {} : { regex: validation },
        ...(options.zIndex !== undefined && { zIndex: options.zIndex }),
      },
    })
    const { value } = (await action(prompt)) ?? {}
    const typed = String(value ?? '').trim()
    const entered = name && typed === name ? known : options.useUpperCase ? typed.toUpperCase() : typed
    const accepted = entered && (await confirmStore(toolkit, document, entered, ofComputer))
    if (accepted) {
      showHomeButton()
      return accepted
    }
    known = entered || known
    name = undefined
  }
}

/** The store's number as the service writes it; nothing where it knows no such store. The customer is then told. */
async function confirmStore(
  toolkit: StoreValidationToolkit,
  document: StoreValidationDocument,
  locationId: string,
  ofComputer: FoundStore[],
): Promise<string | undefined> {
  const preloader = createPreloaderHelper(toolkit, 1)
  preloader.show()
  const { serviceLocation } = apiRoot.api
  try {
    const lookup = serviceLocation.getLocationById({ input: { locationId } }, toolkit.input.logger)
    const { status, location } = await toolkit.action(lookup)
    preloader.remove()
    const isKnown = ofComputer.some(({ storeId }) => storeId === locationId)
    if (status === ServiceLocationStatus.Ok && (location || isKnown)) return location?.locationId ?? locationId
    await toolkit.action(showPrompt(document, 'invalidStore', toolkit))
  } catch (error) {
    preloader.remove()
    await toolkit.action(showErrorPrompt(toolkit, await loadErrorHandling(), { error }))
  }
  return undefined
}
