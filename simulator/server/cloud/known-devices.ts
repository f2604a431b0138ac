/** The devices that the stand-in cloud knows: those of the ready phones, by the names that they go by. */
export const knownDevices = [
  {
    code: 'ALD-AM720-128',
    imei: '354078122334012',
    make: 'Aldermoor',
    model: 'AM-720',
    displayName: 'Aldermoor Seven',
    os: 'android',
    newestVersion: '14',
    capacityGB: 128,
    price: 240,
  },
  {
    code: 'COR-CV310-64',
    imei: '356126098745113',
    make: 'Corvane',
    model: 'CV-310',
    displayName: 'Corvane Three',
    os: 'android',
    newestVersion: '13',
    capacityGB: 64,
    price: 35,
  },
  {
    code: 'APL-IP14-128',
    imei: '352908473100210',
    make: 'Apple',
    model: 'iPhone 14',
    displayName: 'iPhone 14',
    os: 'ios',
    newestVersion: '17.5.1',
    capacityGB: 128,
    price: 390,
  },
]

export type KnownDevice = (typeof knownDevices)[number]

/** The devices of that make that go by this name. */
export function findDevices(make = '', model = ''): KnownDevice[] {
  const [wantedMake, wantedModel] = [make.toLowerCase(), model.toLowerCase()]
  return knownDevices.filter(
    device =>
      device.make.toLowerCase() === wantedMake &&
      [device.model, device.displayName].some(name => name.toLowerCase() === wantedModel),
  )
}
