import { expect, it, vi } from 'vitest'
import { DeviceQueryField as Fact } from '#shared'
import { DeviceIdentifierType } from '../device-info/device-info-types.ts'
import '../index.ts'
import { type CloudRequest, startCloud } from '../cloud.testing.ts'

type Data = Record<string, unknown>

/** The kit of a phone, over a cloud that answers the named fields so. */
async function kitOver(answers: Record<string, unknown>, stores?: Record<string, unknown>) {
  const answer = ({ query }: CloudRequest) => {
    const [, field = ''] = /\{ (\w+)/.exec(query) ?? []
    return { [field]: answers[field] }
  }
  const cloud = await startCloud(answer, stores)
  const device = cloud.api.deviceManager.defaultDevice
  return { ...cloud, device, kit: device.api.qorCloud }
}

const information = (fact: Data) => ({ getDeviceInformation: { __typename: 'DeviceInformation', ...fact } })
const versionIs = (result: string) =>
  information({ compareDeviceVersion: { __typename: 'CompareDeviceVersionResult', result } })
const imei = '354078122334012'

it('checks of a device answer with the fact, or fail with what the service says', async () => {
  type Kit = Awaited<ReturnType<typeof kitOver>>['kit']
  const isBlacklisted = (kit: Kit) => kit.isBlacklisted(imei)
  const fmipLockBySerial = (kit: Kit) => kit.isFmipLock('S1', DeviceIdentifierType.SerialNumber)
  const warranty = { __typename: 'WarrantyResponse', underWarranty: true }
  const noCode = { __typename: 'ErrorResponse', errorCode: null }

  const cases: [check: (kit: Kit) => Promise<unknown>, answers: Data, variables: object, result: unknown][] = [
    [
      isBlacklisted,
      information({ gsmaData: { __typename: 'GsmaDataResponse', gsmaBlacklisted: true } }),
      { imei },
      true,
    ],
    [isBlacklisted, information({ gsmaData: noCode }), { imei }, new Error('')],
    [
      isBlacklisted,
      information({ gsmaData: { __typename: 'X' } }),
      { imei },
      new Error('Unknown gsmaData response type X'),
    ],
    [
      isBlacklisted,
      { getDeviceInformation: { __typename: 'Y' } },
      { imei },
      new Error('Unknown deviceInfo respone type Y'),
    ],
    [
      isBlacklisted,
      { getDeviceInformation: { __typename: 'ErrorResponse', errorCode: 'INCORRECT_IMEI' } },
      { imei },
      new Error('INCORRECT_IMEI'),
    ],
    [
      fmipLockBySerial,
      information({ fmipLock: { __typename: 'BooleanResponse', response: null } }),
      { serial: 'S1' },
      false,
    ],
    [kit => kit.getWarrantyInfo(imei, 'LGE'), information({ warrantyData: warranty }), { imei, make: 'LGE' }, warranty],
    [
      kit => kit.carrierCheckDeviceInfo(imei, ['android', 'lge']),
      information({ carrier: { __typename: 'StringResponse' } }),
      { imei, deviceIdentifiers: ['android', 'lge'] },
      null,
    ],
    [
      kit => kit.fedKintavoDeviceInfo(imei),
      information({ fedStatus: { kintavo: { __typename: 'FedStatusResponse', response: 'CLEAN' } } }),
      { imei },
      'CLEAN',
    ],
    [
      kit => kit.deviceInfoProviders({ account: ['kintavo', 'a'], device: ['android'] }),
      { getProviders: { __typename: 'ProvidersInformation', fed: 'F' } },
      { identifiers: 'account$kintavo$a|device$android' },
      { __typename: 'ProvidersInformation', fed: 'F' },
    ],
  ]
  for (const [check, answers, variables, result] of cases) {
    const { kit, cloudRequests } = await kitOver(answers)
    const found = await check(kit).catch((error: unknown) => error)
    expect(found).toEqual(result)
    expect(cloudRequests.map(request => request.variables)).toEqual([variables])
  }
})

it('a phone is out of date only where the service says so', async () => {
  const cases: [answers: Data, isUpToDate: boolean][] = [
    [versionIs('HIGHER'), true],
    [versionIs('SAME'), true],
    [versionIs('LOWER'), false],
    [versionIs('ERROR'), false],
    [information({ compareDeviceVersion: { __typename: 'X' } }), true],
    [{}, true],
  ]
  for (const [answers, isUpToDate] of cases) {
    const { kit } = await kitOver(answers)
    expect(await kit.isUpToDate('Aldermoor', 'AM-720', '14', 'android')).toBe(isUpToDate)
  }
  const { kit, cloudRequests } = await kitOver(versionIs('LOWER'))
  expect(await kit.isUpToDate('Aldermoor', 'AM-720', '', 'android')).toBe(true)
  expect(cloudRequests).toEqual([])
  const ask = () => kit.isUpToDate('Aldermoor', 'AM-720', '14', 'android')
  expect([...(await Promise.all([ask(), ask()])), await ask()]).toEqual([false, false, false])
  expect(cloudRequests).toHaveLength(1)
})

it('pages ask a cloud that can not compare software twice a minute, and go by what a test has learnt since', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  for (const trouble of [{}, versionIs('ERROR')]) {
    const answers: Data = { ...trouble }
    const { device, kit, cloudRequests } = await kitOver(answers)
    const ask = () => kit.isUpToDate('Aldermoor', 'AM-720', '14/34', 'Android')
    await ask()
    vi.setSystemTime(Date.now() + 29_000)
    const isUpToDate = await ask()
    expect(cloudRequests).toHaveLength(1)
    vi.setSystemTime(Date.now() + 2000)
    expect(await ask()).toBe(isUpToDate)
    expect(cloudRequests).toHaveLength(2)

    Object.assign(answers, versionIs(isUpToDate ? 'LOWER' : 'SAME'))
    await device.query([Fact.SoftwareVersionCompare])
    expect(await ask()).toBe(!isUpToDate)
    expect(cloudRequests).toHaveLength(3)
  }
})

it('a device tells what the cloud knows of it, or nothing when a lookup fails', async () => {
  const clean = { __typename: 'GsmaDataResponse', gsmaBlacklisted: false }
  const { device, kit, cloudRequests } = await kitOver(information({ gsmaData: clean }))
  expect(await kit.query([Fact.Make])).toEqual({})
  expect(cloudRequests).toEqual([])

  const facts = await device.query([Fact.Blacklisted, Fact.SoftwareVersionCompare, Fact.SoftwareVersionAvailable])
  expect(facts).toStrictEqual({
    [Fact.Blacklisted]: false,
    [Fact.SoftwareVersionCompare]: undefined,
    [Fact.SoftwareVersionAvailable]: false,
  })
  const versionRequest = cloudRequests.find(({ query }) => query.includes('CompareDeviceVersion'))
  expect(versionRequest?.variables).toEqual({
    deviceIdentifiers: ['Android', 'Aldermoor', 'AM-720'],
    deviceVersion: '14/34',
  })

  const failing = await kitOver({})
  expect(await failing.device.query([Fact.Blacklisted, Fact.SoftwareVersionCompare])).toEqual({})
})

it('remote diagnostics answer with accepted statuses alone', async () => {
  const noData = { status: 'NO_DATA_FOR_DEVICE' }
  const { kit, cloudRequests } = await kitOver({ getRealTimeDiagnosticsStatus: noData, getDiagnosticsHistory: noData })
  expect(await kit.remoteDiagnosticsGetRealTimeDiagnosticsStatus('S1')).toEqual(noData)
  await expect(kit.remoteDiagnosticsGetDiagnosticsHistory(imei, 1)).rejects.toThrow('NO_DATA_FOR_DEVICE')
  expect(cloudRequests.map(({ variables }) => variables)).toEqual([
    { input: { deviceIdentifier: { type: 'IMEI', value: 'S1' } } },
    { input: { deviceIdentifier: { type: 'IMEI', value: imei }, numberOfSessionsToReturn: 1 } },
  ])
})

it('a grade is told with its status, and alerts by their categories', async () => {
  const grade = { status: 'MISSING_ANSWERS', grade: null }
  const alerts = [
    { category: 'LOW_STORAGE', extraInfo: '{"@uid":"u1"}' },
    { category: 'APP_CRASHES', extraInfo: null },
  ]
  const alertsData = { __typename: 'AlertsResponse', alerts }
  const { kit, facts, cloudRequests } = await kitOver({ getGrade: grade, ...information({ alertsData }) })
  expect(await kit.getGrade({ answersToQuestions: [] })).toEqual(grade)

  const found = await kit.deviceInfo.getDeviceInfo()
  expect(found).toMatchObject({ status: true, result: { alerts: ['LOW_STORAGE', 'APP_CRASHES'] } })
  expect(found.result).toHaveProperty('deviceInfoProvider.alerts.0.extraInfo', 'u1')
  expect(cloudRequests.at(-1)?.variables).toEqual({ account: ['kintavo', 'a', 'b'], imei, imsi: '234309900123456' })

  facts.eid = ''
  const missing = 'warring:  imsi || imei:  missing  . imsi = 234309900123456, imei = '
  expect(await kit.deviceInfo.getDeviceInfo()).toMatchObject({ status: false, result: { alerts: [missing] } })
})

it('content is for the device and its accounts, and its absence is no failure', async () => {
  const battery = { category: 'battery' }
  const article = { content: [] }
  const { kit, cloudRequests } = await kitOver({ getCategories: [battery, {}], getContent: article })
  expect(await kit.content.getCategories()).toEqual({ status: true, payload: [battery, {}] })
  expect(await kit.content.getCategory('battery')).toEqual({ status: true, payload: battery })
  expect(await kit.content.getContentByCategory('battery')).toEqual({ status: true, payload: article })
  const deviceAttributes = { os: 'android', make: 'aldermoor', model: 'am-720' }
  expect(cloudRequests.slice(1).map(({ variables }) => variables)).toEqual([
    { account: ['kintavo', 'a', 'b'], deviceAttributes, category: 'battery' },
    { account: ['kintavo'], deviceAttributes, category: 'battery' },
  ])

  const offline = await kitOver({}, { contentProvider: {} })
  expect(await offline.kit.content.getContentByItemId('1')).toEqual({ status: false })
})
