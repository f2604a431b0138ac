import type { PromotionView } from '#contracts/cards'
import { apiRoot, type Device, type DeviceFacts, type VantrelInstance } from '#device'
import type { Translate, ViewProxy } from '#engine'
import {
  createTemplateScope,
  DeviceQueryField,
  deferred,
  FlowResultStatus,
  JourneyExitCode,
  JourneyStatus,
  JourneyStep,
  packageVersion,
} from '#shared'
import type { FlowInput, JourneyFlow, JourneyToolkit } from '../../journey.ts'
import type { PromotionConfig } from '../../self-help/promotions/promotions-document.ts'
import { buildPromotionViewInput, showTerms } from '../../self-help/promotions/promotions-flow.ts'
import {
  createFlowLogger,
  createJourneyStatusReporter,
  createPreloaderHelper,
  defineReporter,
  deviceImageAddress,
  findVariantOrWarn,
  type GatheredDeviceDetails,
  gatherDeviceDetails,
  loadDomainConfiguration,
  onPress,
  record,
  runPart,
  Slot,
  tellOfFailure,
  unlessBack,
} from '../../toolkit/index.ts'
import { extendedDeviceInfoDocument } from './extended-device-info-document.ts'

interface ExtendedDeviceInfoInput {
  /** Where the visit is registered. */
  vantrel?: VantrelInstance
  variantId?: string
  noFramework?: { ios: boolean; android: boolean }
}

const { AndroidRooted, IMEI2, MSISDN, SamsungKnoxWarrantyExpired } = DeviceQueryField

const createExtendedDeviceInfoReporter = defineReporter('extendedDeviceInfoSessionGuid', {
  journeySummary: record('journey_summary', (status: JourneyStep, action?: string) => ({ status, action })),
  code: record('reference_code', (code: string, details: GatheredDeviceDetails) => ({ code, ...details })),
})

const log = createFlowLogger(extendedDeviceInfoDocument.name)

/** Registers a phone's visit to the store, with all that is known of the phone, and shows the reference code that it got. */
export const extendedDeviceInfoFlow: JourneyFlow<ExtendedDeviceInfoInput, { refCode?: string }> = async toolkit => {
  const { event, flow, input, onCanceled, signal, strings } = toolkit
  const { vantrel = apiRoot, channel, variantId, noFramework } = input
  const device = input.device ?? vantrel.api.deviceManager.defaultDevice
  log.flowStart()
  const preloader = createPreloaderHelper(toolkit)
  preloader.show({ information: '', fullColor: true })
  const reporter = createExtendedDeviceInfoReporter(input.logger, signal)
  reporter.logJourneyStart(variantId ?? '', channel)
  let shown: PromotionConfig | undefined
  const { journeyStatus } = createJourneyStatusReporter({ event })
  /** Others only hear of what the clerk sees, too. */
  const finish = (reason: FlowResultStatus) => shown && journeyStatus(JourneyStatus.Done, reason)
  onCanceled(() => finish(FlowResultStatus.Cancel))

  const loaded = await unlessBack(
    toolkit,
    Promise.all([loadDomainConfiguration(extendedDeviceInfoDocument), readPhone(device, noFramework)]),
  )
  if (!loaded) {
    reporter.logJourneyEnd(JourneyExitCode.Quit)
    return {}
  }
  const [document, { details, facts, error }] = loaded
  strings(document.strings)
  const promotionId = findVariantOrWarn(extendedDeviceInfoDocument, document, variantId)?.journeyOverrides.promotionId
  shown = document.promotions.find(({ id }) => id === promotionId)
  if (!details || !facts) {
    reporter.logJourneyEnd(JourneyExitCode.Error)
    finish(FlowResultStatus.Fail)
    await flow(tellOfFailure, { error })
    return {}
  }

  const registered = await unlessBack(toolkit, register(toolkit, device, details, facts))
  if (!registered) {
    reporter.logJourneyEnd(JourneyExitCode.Quit)
    finish(FlowResultStatus.Cancel)
    return {}
  }
  const { refCode } = registered
  log.log('reference code: %s', refCode)
  reporter.code(refCode ?? '', details)
  if (shown) {
    reporter.journeySummary(JourneyStep.Start)
    const page = toolkit.view(Slot.Page, toolkit.views.Promotion, promotionInput(shown, toolkit.tx, details, refCode))
    finish(refCode ? FlowResultStatus.Success : FlowResultStatus.Fail)
    reporter.journeySummary(JourneyStep.Done, await untilLeft(toolkit, page, shown))
    page.remove()
  }
  reporter.logJourneyEnd(refCode ? JourneyExitCode.Done : JourneyExitCode.Error)
  log.flowEnd()
  return refCode ? { refCode } : {}
}

/** What is known of the phone; nothing of what it fails to tell. */
async function readPhone(device: Device, noFramework: ExtendedDeviceInfoInput['noFramework']) {
  try {
    const [details, facts] = await Promise.all([
      gatherDeviceDetails(device, undefined, noFramework),
      device.query([SamsungKnoxWarrantyExpired, AndroidRooted, MSISDN, IMEI2]),
    ])
    return { details, facts }
  } catch (error) {
    return { error }
  }
}

/** Tells the carrier's systems of the visit. Without their code there is still something to see. */
async function register(
  toolkit: JourneyToolkit<FlowInput & ExtendedDeviceInfoInput>,
  device: Device,
  { deviceInfo, networkInfo }: GatheredDeviceDetails,
  facts: DeviceFacts,
): Promise<{ refCode?: string | undefined }> {
  const { vantrel = apiRoot, journeyId = '', logger } = toolkit.input
  const { capacity, make, model, imei, osVersion } = deviceInfo
  try {
    const store = await runPart(toolkit, 'storeValidation', { channel: 'Retail', vantrel }, device)
    const input = {
      flowDetails: { journeyId },
      deviceDetails: {
        capacityGB: capacity,
        carrier: networkInfo.carrierName,
        msisdn: facts[MSISDN]?.replace('+', ''),
        make,
        model,
        imei,
        imei2: facts[IMEI2],
        romVersion: osVersion,
        inWarranty: facts[SamsungKnoxWarrantyExpired] !== true,
        isRooted: facts[AndroidRooted],
      },
      clientInfo: { version: packageVersion, storeId: store?.storeId || 'unknown' },
    }
    const { refCode, error } = await vantrel.api.flowIntegration.sendFlowUpdate({ input }, logger)
    if (error) log.logError(error)
    return { refCode: refCode ?? undefined }
  } catch (error) {
    log.logError(error)
    return {}
  }
}

function promotionInput(
  shown: PromotionConfig,
  tx: Translate,
  { deviceInfo }: GatheredDeviceDetails,
  refCode = 'ERROR',
) {
  const { make, model, friendlyName, imei, imageUrl, capacity } = deviceInfo
  const values = {
    code: refCode,
    make,
    model,
    friendlyName,
    imei,
    nickname: friendlyName || `${make} ${model}`.trim(),
    imageUrl: imageUrl && deviceImageAddress(imageUrl),
    capacity: `${capacity} GB`,
  }
  return buildPromotionViewInput(shown, tx, createTemplateScope(values))
}

/** Waits until the clerk has done with the code, or the phone is taken off. */
async function untilLeft(
  toolkit: JourneyToolkit,
  page: ViewProxy<PromotionView>,
  { termsAndCondition }: PromotionConfig,
): Promise<'done' | 'close'> {
  const left = deferred<'done' | 'close'>()
  let readsTerms = false
  toolkit.on('deviceRemoval', () => left.resolve('close'), page.signal)
  toolkit.on('back', () => readsTerms || left.resolve('done'), page.signal)
  page.on('buttonSelected', () => left.resolve('done'))
  page.on(
    'openTermsAndCondition',
    onPress(toolkit, async () => {
      readsTerms = true
      await showTerms(toolkit, termsAndCondition)
      readsTerms = false
    }),
  )
  return toolkit.action(left.promise)
}
