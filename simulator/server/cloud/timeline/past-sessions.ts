import { readyPhones } from '../../../phone/ready-phones.ts'
import type { DeviceFilters } from '../log-records.ts'
import type { Session } from './session-of-journey.ts'
import { shippingLabel } from './shipping-label.ts'

const hour = 60 * 60 * 1000
const day = 24 * hour
const startedAt = Date.now()
const ago = (time: number) => new Date(startedAt - time).toISOString()

const phones = Object.values(readyPhones).map(create => create())
type Phone = (typeof phones)[number]

/** What the ready phones went through before they came here: of each that the filters find. */
export function pastSessions(filters: DeviceFilters = {}): Session[] {
  return phones
    .filter(({ imei, serialNumber, frameworkId, phoneNumber }) => {
      const known: DeviceFilters = { IMEI: imei, Serial: serialNumber, frameworkId, MSISDN: phoneNumber }
      return Object.entries(filters).every(([name, value]) => !value || known[name as keyof DeviceFilters] === value)
    })
    .flatMap(phone => historyOf(phone))
}

function deviceInfo({ make, model, friendlyName, imei, serialNumber, operatingSystem, ...phone }: Phone) {
  return {
    type: 'MobileDevice',
    attributes: {
      __typename: 'MobileDeviceAttributes',
      make,
      model,
      nickname: friendlyName,
      os: operatingSystem === 'ios' ? 'iOS' : 'Android',
      osVersion: phone.softwareVersion.split('/')[0],
      capacityGB: phone.storageTotal / 1e9,
      sim: [{ mobileNetwork: { carrierName: phone.carrierName } }],
      standardIdentifiers: { imei, serialNumber, frameworkId: phone.frameworkId },
    },
  }
}

const customerInfo = {
  contact: { firstName: 'Robin', lastName: 'Ashdown', email: 'robin@example.com', phone: '+447700900123' },
  address: { street: ['12 Harbour Street'], city: 'Bristol', postalCode: 'BS1 4QA', country: 'GB', residential: true },
}

function historyOf(phone: Phone): Session[] {
  const device = deviceInfo(phone)
  const session = (kind: string, began: number, members: object, info: object = {}): Session => ({
    __typename: `Session${kind}`,
    sessionInfo: {
      id: `${phone.serialNumber}-${kind}-${Math.round(began / hour)}`,
      state: 'Success',
      firstTime: ago(began),
      lastTime: ago(began - hour / 6),
      timezoneOffsetHours: 1,
      channel: ['OnDevice'],
      ...info,
    },
    customerInfo,
    deviceInfo: device,
    ...members,
  })
  const troubleshoot = { testResults, diagnosticsCategories, suggestions, healthcheck: [], recommendations: [] }
  return [
    session('Healthcheck', 2 * day, {
      healthcheck: healthcheckOf(phone),
      recommendations: recommendationsOf(phone),
      categories: [],
    }),
    session('Troubleshoot', 9 * day, troubleshoot, { variant: 'quickCheck' }),
    session('RepairReturn', 40 * day, repairOf(phone, session('Troubleshoot', 40 * day, troubleshoot)), {
      variant: 'repair',
      channel: ['Retail'],
      notifications: [
        { type: 'EMAIL', deliveryStatus: 'SENT', deliveryTime: ago(40 * day) },
        { type: 'SMS', deliveryStatus: 'SENT', deliveryTime: ago(33 * day) },
      ],
    }),
    session('Transfer', 200 * day, { secondaryDeviceInfo: device, deviceInfo: formerPhone, transferInfo }),
    session('Wipe', 201 * day, { wipeInfo: { wipeSucceeded: true } }),
    session('Wipe', 202 * day, { wipeInfo: { wipeSucceeded: false } }, { state: 'Fail' }),
  ]
}

const formerPhone = {
  type: 'MobileDevice',
  attributes: {
    __typename: 'MobileDeviceAttributes',
    make: 'Corvane',
    model: 'CV-200',
    nickname: 'Corvane Two',
    capacityGB: 32,
    standardIdentifiers: { imei: '355998021144703' },
  },
}

const diagnosticsCategories = [
  { id: 'battery', severityLevel: 'None' },
  { id: 'sound', severityLevel: 'Major' },
  { id: 'connectivity', severityLevel: 'None' },
]
const result = (categoryId: string, testId: string, finalResult = 'Pass') => ({ categoryId, testId, finalResult })
const testResults = [
  result('battery', 'battery_health_qualification'),
  result('sound', 'sound_media_volume'),
  result('sound', 'sound_ringtone_volume', 'Fail'),
  result('connectivity', 'connectivity_wifi_info'),
  result('connectivity', 'connectivity_bluetooth', 'Skipped'),
]
const suggestions = [
  {
    id: 'raise_ringtone',
    categoryId: 'sound',
    severity: 'Major',
    action: [{ id: 'raise_ringtone', performed: 'Performed', type: 'Execute' }],
  },
]

/** What the worn phone was advised. */
const recommendationsOf = ({ batteryHealth }: Phone) =>
  batteryHealth === 'good'
    ? []
    : [
        { id: 'storage', categoryId: 'storage', severity: 'Critical', actionPerformed: true },
        { id: 'batteryWorn', categoryId: 'battery', severity: 'Critical', actionPerformed: false },
      ]

function healthcheckOf({ batteryLevel, batteryHealth, content, apps, systemSize, storageTotal }: Phone) {
  const sum = (items: { size: number }[]) => items.reduce((total, { size }) => total + size, 0)
  const parts = { Apps: sum(apps), Files: sum(Object.values(content)), System: systemSize }
  const used = sum(Object.values(parts).map(size => ({ size })))
  const inGB = (size: number) => Math.round(size / 1e8) / 10
  const shares = Object.entries({ ...parts, Free: storageTotal - used })
  const [isGood, isFull] = [batteryHealth === 'good', used > 0.9 * storageTotal]
  const value = (categoryId: string, testId: string, value: string, severity = 'None') => ({
    categoryId,
    testId,
    severity,
    value,
  })
  return [
    value('battery', 'batteryLevel', `${batteryLevel}%`, batteryLevel < 20 ? 'Major' : 'None'),
    value('battery', 'batteryHealth', isGood ? 'Good' : 'Worn out', isGood ? 'None' : 'Critical'),
    value('storage', 'storageInternalDetails', `${inGB(storageTotal - used)} GB`, isFull ? 'Critical' : 'None'),
    {
      ...value('storage', 'storageInternalContentUsage', ''),
      originalUI: {
        chart: {
          type: 'Pie',
          labels: shares.map(([name, size]) => `${name} ${inGB(size)} GB`),
          dataSetsStringified: JSON.stringify([{ data: shares.map(([, size]) => inGB(size)) }]),
          optionsStringified: '{}',
        },
      },
    },
  ]
}

const moved = (dataType: string, count: number, size: number) => ({
  dataType,
  totalTransferred: count,
  available: count,
  transferredSize: size,
  availableSize: size,
  state: 'Complete',
})
const transferInfo = {
  dataTransfers: [
    moved('Contacts', 214, 400_000),
    moved('Photo', 1830, 5_400_000_000),
    moved('Video', 44, 3_900_000_000),
  ],
}

function repairOf({ make, model, imei }: Phone, troubleshoot: Session) {
  const [qorRef, partnerRef] = [`KT${imei.slice(-8)}`, `RP-${imei.slice(-5)}`]
  const store = { street: ['3 Castle Parade'], city: 'Bristol', postalCode: 'BS2 8DT', country: 'GB' }
  const notify = (eventType: string, time: number, more: object = {}) => {
    const timestamp = ago(time)
    return { timestamp, notification: { timestamp, eventType, qorRef, partnerRef, ...more } }
  }
  return {
    troubleshoot,
    repairTicket: {
      timestamp: ago(40 * day),
      input: {
        qorRef,
        complaints: { codes: ['MIC'], text: 'Others can hardly hear me.' },
        deviceInfo: { attributes: { make, model, imei }, warrantyStatus: 'OUT_OF_WARRANTY', state: 'WORKING' },
        customerInfo,
      },
      output: { status: 'OK', partnerRef },
    },
    storeLocatorInfo: { storeId: 'BRS-02', address: '3 Castle Parade, Bristol, GB, BS2 8DT' },
    submissionOption: { submissionOptionId: 'mail', reportingName: 'By mail' },
    warranty: { inWarranty: false, outOfWarrantyReasonText: 'The two years of warranty are over.' },
    shippingInfo: {
      input: {
        serviceType: 'STANDARD',
        shipmentProvider: 'DHL',
        pickupLocation: customerInfo,
        dropOffLocation: { address: store, contact: { workplaceName: 'Kintavo Repairs' } },
      },
      output: { status: 'OK', trackingId: '7712 4409 18', shippingLabel: shippingLabel('7712 4409 18') },
    },
    logisticsNotificationUpdates: {
      notificationsWithTimestamps: [
        notify('PAYMENT_REQUIRED', 36 * day, {
          repairQuotation: { amount: 45, currency: 'GBP', description: 'New microphone' },
        }),
        notify('DEVICE_RECEIVED_OK', 37 * day),
      ],
    },
  }
}
