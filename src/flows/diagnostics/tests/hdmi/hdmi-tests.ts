import { apiRoot, type Device } from '#device'
import { DisplayDeviceTestName, debugLog } from '#shared'
import type { TestData } from '../../diagnostics-document.ts'
import type { TestContext, TestHandler } from '../test-type-handlers.ts'
import { type AskPerson, asksForText, asksToChoose, cancelled } from './ask-person.ts'
import { waitForHdmiKitDevice } from './hdmi-device.ts'
import { type StreamingParameters, StreamingTestHandler } from './streaming-test.ts'

const log = debugLog('qor:apps:diagnostics:testTypeHandlers')

/** Shows or plays something on a television, and answers what the person says about it. */
type HdmiTest = (
  device: Device,
  params: Record<string, unknown>,
  askPerson: AskPerson,
  isOver: Promise<undefined>,
) => Promise<string | undefined>

const showImage: HdmiTest = async (_, params, askPerson, isOver) => {
  const television = await waitForHdmiKitDevice(isOver)
  return television && whileRunning(television.api.display.displayImageToHDMIDevice(params), askPerson)
}

export const hdmiKitTestHandlers: Readonly<Record<DisplayDeviceTestName, HdmiTest>> = {
  [DisplayDeviceTestName.DisplayResolutionTest]: showImage,
  [DisplayDeviceTestName.PanelTest]: showImage,
  [DisplayDeviceTestName.AudioTest]: (device, params, askPerson) =>
    whileRunning(device.api.audio.playToneToHDMIDevice(params as never), askPerson),
  async [DisplayDeviceTestName.VideoTest](device, { dataPath, resolution, aspectMode }, askPerson) {
    const video = device.api.display.playVideoToHDMIDevice({
      dataPath: await pathOf(String(dataPath)),
      resolution,
      forceDefaultDevice: device.portLabel === 'DefaultHDMI',
      aspectMode,
    })
    return whileRunning(video, askPerson)
  },
  async [DisplayDeviceTestName.StreamingTest](_, params, askPerson, isOver) {
    const { port, useHotspot } = params as StreamingParameters
    if (useHotspot) return new StreamingTestHandler(params, askPerson, isOver).run()
    return askPerson({ ip: await apiRoot.api.net.getHostIp().promise(), port })
  },
}

async function whileRunning(running: { callStop(): unknown }, askPerson: AskPerson): Promise<string | undefined> {
  try {
    return await askPerson()
  } finally {
    running.callStop()
  }
}

/** Some files are downloaded by the phone, and named by where they come from. */
async function pathOf(dataPath: string): Promise<string> {
  if (!dataPath.startsWith('lrm:')) return dataPath
  return (await apiRoot.api.lrm.monitorResource(dataPath).promise()).absolutePath
}

/** Compares what the person says with what the test expects. */
const comparesAnswer =
  (asks: (data: TestData, context: TestContext) => AskPerson): TestHandler =>
  async (device, data, context) => {
    const { name, params = {} } = data
    const test = Object.hasOwn(hdmiKitTestHandlers, name ?? '') && hdmiKitTestHandlers[name as DisplayDeviceTestName]
    if (!test) throw new Error(`The HDMI kit has no test "${name}"`)
    const answer = await test(device, params, asks(data, context), cancelled(context.cancellationEmitter))
    log('input result = %j expected result = %s', answer, params.expectedResult)
    return { result: String(params.expectedResult) === answer ? 'pass' : 'fail', metaData: {} }
  }

export const textInput = comparesAnswer((_, context) => asksForText(context))
export const promptInput = comparesAnswer(asksToChoose)
