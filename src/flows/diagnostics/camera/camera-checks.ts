import '#cloud'
import type { ViewContract } from '#contracts'
import type { CameraCheckInput, CapturedDevice, ScreenDamage, UndecidedCheck } from '#contracts/trade-in'
import { apiRoot, type Device } from '#device'
import type { FlowToolkit, ViewProxy } from '#engine'
import { DeviceQueryField, debugLog } from '#shared'
import type { TestInvoker } from '../tests/test-invoker.ts'
import { withSteadyScreen } from './steady-screen.ts'

const log = debugLog('qor:flows:test:relTest')

export type CameraToolkit = Pick<FlowToolkit, 'signal' | 'tx' | 'view' | 'views'>

/** What configuration says of a camera check. The view gets all of it. */
export interface CameraCheckParams extends Omit<CameraCheckInput, 'fileName' | 'token' | 'uploading'> {
  allowImageDownload?: boolean
  /** Where in the cloud the picture is kept. Without it there is no upload. */
  uploadCollectionId?: string
  continueOnUploadError?: boolean
  uploadErrorCaption?: string

  /** The most damage, in percent, with which a screen still passes. */
  damagePercentageAllowed?: number
  deviceBrightnessLevel?: number
  showAuthenticationQrCode?: boolean
  qrCodeValue?: string
  qrDetectionTimeout?: number
  qrBackgroundColor?: string
  qrForegroundColor?: string
  qrCorrectionLevel?: string
  qrTestBackgroundColor?: string
  qrSize?: number
}

type Output = Partial<ScreenDamage> & UndecidedCheck
type CameraCheck = (check: {
  device: Device
  params: CameraCheckParams
  toolkit: CameraToolkit
  invoker: TestInvoker
}) => Promise<Output | undefined>

/** The checks that look at a phone through another phone's camera. */
export const cameraChecks = { screenDamageDetector, rearCasing } satisfies Record<string, CameraCheck>

/** Whether the phone has passed, and what there is to keep of the check. */
export const resultProcessors = {
  screenDamageDetector({ damagePercentageAllowed = 0 }: CameraCheckParams, output: Output = {}) {
    // Without a picture that could be judged, the screen counts as broken.
    const { damagePercentage = 100 } = output
    const passed = output.damagePercentage !== undefined && damagePercentage <= damagePercentageAllowed
    return { passed, data: { damagePercentage, damagePercentageAllowed, capturedDevice: capturedDevice(output) } }
  },
  rearCasing: (_: CameraCheckParams, output: Output = {}) => ({
    passed: !output.timeout && !output.userFailure,
    data: { capturedDevice: capturedDevice(output) },
  }),
}

const capturedDevice = ({ storedFileId, storedOutputFileId }: CapturedDevice) => ({ storedFileId, storedOutputFileId })

async function screenDamageDetector({ device, params, toolkit, invoker }: Parameters<CameraCheck>[0]) {
  const { view, views, signal } = toolkit
  const { display } = device.api.qorFramework.vantrel.api
  const input = await viewInput(params, toolkit, String(Date.now()))
  const { deviceBrightnessLevel = 25, qrCodeValue = 'A', qrDetectionTimeout = 600_000 } = params
  return withSteadyScreen(device, deviceBrightnessLevel, signal, async () => {
    const page = view(0, views.ScreenDamageDetector, { ...input, qrCodeValue, qrDetectionTimeout })
    const showBackground = () => {
      if (!device.isVirtual()) display.showFullscreenBackground().promise().catch(log)
    }
    let isKept: Promise<boolean> | undefined
    page.on('onUploadImage', content => {
      isKept = keepPicture(page, content, device, params, toolkit)
    })
    page.on('onBeforeCapture', showBackground)
    if (params.showAuthenticationQrCode) {
      let code = showCode(invoker, params)
      page.on('onDeviceDetected', () => void display.hideFullscreenBackground().promise().catch(log))
      page.on('onQrDetected', () => code.close())
      page.on('onRetry', () => {
        code.close()
        code = showCode(invoker, params)
        showBackground()
      })
      page.then(() => code.close())
    }
    const output: Output = (await page) ?? {}
    const isUnjudged = output.error || output.timeout === 'analysis'
    return isUnjudged && (await isKept) ? { damagePercentage: 0 } : output
  })
}

async function rearCasing({ device, params, toolkit }: Parameters<CameraCheck>[0]) {
  const imei = await readImei(device)
  const input = await viewInput(params, toolkit, `RearCasing${imei}`)
  const page = await withSteadyScreen(device, undefined, toolkit.signal, async () => ({
    view: toolkit.view(0, toolkit.views.RearCasing, input),
  }))
  page.view.on('onUploadImage', async content => {
    if (await keepPicture(page.view, content, device, params, toolkit)) page.view.done({})
  })
  return page.view
}

async function viewInput(params: CameraCheckParams, { tx }: CameraToolkit, fileName: string) {
  const { token } = await apiRoot.api.auth.getAuthToken().promise()
  const { facingMode = 'environment', idealStreamResolution = 720, strings = {}, actions, allowImageDownload } = params
  const captions = Object.entries(strings).filter(([, key]) => key)
  return {
    ...params,
    facingMode,
    idealStreamResolution,
    token,
    strings: Object.fromEntries(captions.map(([name, key = '']) => [name, tx(key)])),
    fileName: allowImageDownload ? fileName : undefined,
    actions: actions?.map(action => ({ ...action, caption: tx(action.caption ?? '') })),
  }
}

/** Sends the picture to where it is to be kept, and answers whether the check can end with that. */
async function keepPicture(
  page: Pick<ViewProxy<ViewContract & { input: CameraCheckInput }>, 'updateIfShown'>,
  content: Uint8Array,
  device: Device,
  { continueOnUploadError = false, strings, uploadCollectionId, uploadErrorCaption = '' }: CameraCheckParams,
  { tx }: CameraToolkit,
): Promise<boolean> {
  if (uploadCollectionId) {
    page.updateIfShown({ uploading: true })
    const key = `${await readImei(device)}_${Date.now()}.png`
    const { status } = await upload({ content, key, profileId: uploadCollectionId })
    if (status === 'OK' || continueOnUploadError) {
      page.updateIfShown({ uploading: false, isKept: true })
      return true
    }
  }
  // An update takes the place of all captions.
  const captions = Object.entries(strings ?? {}).map(([name, caption = '']) => [name, tx(caption)])
  const question = { device_detection_approval_question: tx(uploadErrorCaption) }
  page.updateIfShown({ uploading: false, strings: { ...Object.fromEntries(captions), ...question } })
  return false
}

async function upload({ content, ...destination }: { content: Uint8Array; key: string; profileId: string }) {
  try {
    return await apiRoot.api.qorCloud.cloudStorage.uploadFile({ content, contentType: 'image/png', destination })
  } catch (error) {
    log('the picture was not kept: %O', error)
    return { status: undefined }
  }
}

async function readImei(device: Device): Promise<string> {
  const { [DeviceQueryField.IMEI]: imei = '' } = await device.query([DeviceQueryField.IMEI])
  return imei
}

/** Has the photographed phone show a code, by which the camera knows it. */
function showCode(invoker: TestInvoker, params: CameraCheckParams) {
  const run = invoker.runDTLTestAndGetEmitter('QR', {
    qrCodeValue: params.qrCodeValue ?? 'A',
    qrBackgroundColor: params.qrBackgroundColor ?? 'white',
    qrForegroundColor: params.qrForegroundColor ?? 'black',
    qrCorrectionLevel: params.qrCorrectionLevel ?? 'H',
    backgroundColor: params.qrTestBackgroundColor ?? 'black',
    qrSize: params.qrSize ?? 400,
    testTimeout: params.qrDetectionTimeout ?? 600_000,
  })
  run.error(log)
  return {
    close: () => {
      run.callTestNotification({ name: 'testNotification', data: { name: 'qrDetected', id: 0, data: '' } })
    },
  }
}
