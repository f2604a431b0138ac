/*
 * Serves two schemas over the same known devices: a small one that finds a code and a starting
 * price, and a larger one that goes on through questions to a final offer and a sale. Both find
 * devices by make and model, then narrow by capacity; price, question and offer requests carry a
 * device code, which is looked up afresh. The larger one shares a wrapper that deals with unknown
 * codes. The lookup and tables below are constants declared after the endpoints, so resolvers may
 * read them only when called, not while the endpoints are being built.
 */
import { cloudEndpoint } from './endpoint.ts'
import { findDevices, type KnownDevice, knownDevices } from './known-devices.ts'
import { newReferenceCode } from './reference-codes.ts'

/** Tells whether a device can be sold, and for how much. */
export const tradeInOffers = cloudEndpoint(
  `
  type Query {
    deviceCodes(customer: String, searchAttributes: DeviceSearchAttributes!): DeviceCodes
    deviceInitialPrice(customer: String, device: DeviceCode!): DeviceInitialPrice
  }
  input DeviceSearchAttributes { make: String! model: String! capacity: String! }
  input DeviceCode { code: String! }
  type DeviceCodes { error: String totalAvailable: Int devices: [Device!] }
  type Device { code: String name: String make: String capacity: String }
  type DeviceInitialPrice { error: String price: Float currency: String }
`,
  {
    // Capacity is text in this schema, so a stored 128 matches only '128GB', neither '128' nor
    // '128 GB'. Without a match the list is empty and the total 0, with no error.
    deviceCodes({ searchAttributes: wanted }: { searchAttributes: Record<'make' | 'model' | 'capacity', string> }) {
      const devices = findDevices(wanted.make, wanted.model)
        .map(({ code, displayName, make, capacityGB }) => ({
          code,
          name: displayName,
          make,
          capacity: `${capacityGB}GB`,
        }))
        .filter(({ capacity }) => capacity === wanted.capacity)
      return { totalAvailable: devices.length, devices }
    },
    deviceInitialPrice({ device: { code } }: { device: { code: string } }) {
      const device = findByCode(code)
      return device ? { price: device.price, currency: 'GBP' } : { error: 'UNKNOWN_DEVICE_CODE' }
    },
  },
)

/** Buys devices: finds the device, asks about it and makes offers. */
export const tradeIn = cloudEndpoint(
  `
  scalar DeviceCodesInput
  scalar DeviceInitialOffersInput
  scalar DeviceQuestionsInput
  scalar DeviceFinalOfferInput
  scalar SaleNotificationInput
  scalar Anything

  type Query {
    deviceCodes(input: DeviceCodesInput!): DeviceCodes
    deviceInitialOffers(input: DeviceInitialOffersInput!): DeviceInitialOffers
    deviceQuestions(input: DeviceQuestionsInput!): DeviceQuestions
    deviceFinalOffer(input: DeviceFinalOfferInput!): DeviceFinalOffer
  }
  type Mutation { saleNotification(input: SaleNotificationInput!): SaleNotification }

  type DeviceCodes { status: String devices: [Device!] pagingToken: String }
  type Device {
    code: String
    displayName: String
    capacityGB: Int
    make: String
    model: String
    os: String
    sku: String
    tags: [String!]
    tacs: [String!]
    color: String
  }

  type DeviceInitialOffers { status: String initialOffers: [Offer!] deviceDetails: Device }
  type Offer {
    pricesByRedemptionType: [Price!]
    currency: String
    expiry: String
    minimalGrade: Grade
    bonusQuote: BonusQuote
    customData: Anything
    bonusPerOfferValue: Float
    offerSKU: String
  }
  type Price { price: Float redemptionType: String }
  type Grade { code: String displayName: String }
  type BonusQuote {
    bonusQuoteId: String
    bonusQuoteDisplayName: String
    type: String
    value: Float
    bonusPricesByRedemptionType: [Price!]
  }

  type DeviceQuestions { status: String questions: [Question!] deviceDetails: Device }
  type Question {
    id: String
    answerType: String
    text: String
    helpText: String
    mandatory: Boolean
    validAnswers: [ValidAnswer!]
    qorTestId: String
  }
  type ValidAnswer { id: String text: String qorTestResult: String }

  type DeviceFinalOffer {
    status: String
    grade: Grade
    finalOffer: Offer
    referenceCode: String
    deviceDetails: Device
  }
  type SaleNotification { status: String bonusQuoteId: String remainingBonusQuantity: Int }
`,
  {
    deviceCodes({ input }: { input: { searchAttributes: { make: string; model: string; capacityGB: number } } }) {
      const { make, model, capacityGB } = input.searchAttributes
      const devices = findDevices(make, model).filter(device => device.capacityGB === capacityGB)
      return { status: 'OK', devices }
    },
    deviceInitialOffers: answerFor(device => ({ initialOffers: [offerOf(device.price)] })),
    deviceQuestions: answerFor(() => ({ questions })),
    deviceFinalOffer: answerFor((device, { answersToQuestions = [], timelineSessionKeys }) => {
      // In an answer, id is the choice and questionId the question, so this counts every 'no'.
      // Leaving the answers out counts as no faults and gives the best grade at full price.
      const faults = answersToQuestions.filter(({ id }) => id === 'no')
      // Nobody buys a phone that lay in water.
      const isWorthless = faults.some(({ questionId }) => questionId === 'water')
      // The index stops at the last grade: no fault gives A, one gives B, two or more give C.
      const grade = grades[Math.min(faults.length, grades.length - 1)]
      // A device priced 300 brings 300 without faults, 150 with one and 100 with two.
      const offer = offerOf(Math.round(device.price / (faults.length + 1)))
      // The empty price list has to follow the spread offer to replace its prices. A worthless
      // device still gets a grade and an offer, but no price and no reference code; other devices
      // get a code only if the request names a pool.
      return {
        grade,
        finalOffer: {
          ...offer,
          offerSKU: `${device.code}-${grade?.code}`,
          ...(isWorthless && { pricesByRedemptionType: [] }),
        },
        referenceCode: timelineSessionKeys?.referenceCodePoolName && !isWorthless ? newReferenceCode() : null,
      }
    }),
    saleNotification: () => ({ status: 'OK' }),
  },
)

interface AboutDevice {
  deviceCode: string
  answersToQuestions?: { id: string; questionId: string }[]
  timelineSessionKeys?: { referenceCodePoolName?: string }
}

/**
 * An unknown code is answered here with its status alone, so the callback can rely on having a
 * device. Its fields are spread last, so a status among them would replace OK.
 */
function answerFor(answer: (device: KnownDevice, input: AboutDevice) => object) {
  return ({ input }: { input: AboutDevice }) => {
    const device = findByCode(input.deviceCode)
    return device
      ? { status: 'OK', deviceDetails: device, ...answer(device, input) }
      : { status: 'UNKNOWN_DEVICE_CODE' }
  }
}

const findByCode = (wanted: string) => knownDevices.find(({ code }) => code === wanted)

/**
 * Keep these from best to worst: the number of faults is the index, and offers name the last entry
 * as their minimal grade.
 */
const grades = [
  { code: 'A', displayName: 'Very good' },
  { code: 'B', displayName: 'Good' },
  { code: 'C', displayName: 'Worn' },
]

/**
 * Runs for each offer, so the 14 days until expiry count from the request and not from the
 * server's start.
 */
const offerOf = (price: number) => ({
  pricesByRedemptionType: [{ price, redemptionType: 'STORE' }],
  currency: 'GBP',
  expiry: new Date(Date.now() + 14 * 24 * 60 * 60 * 1000).toISOString(),
  minimalGrade: grades.at(-1),
})

/**
 * Since a 'no' lowers both grade and price, each question has to be worded so that 'yes' is the
 * good answer.
 */
const questions = [
  ['turnsOn', 'Does the phone turn on?'],
  ['screen', 'Is the screen free of cracks?'],
  ['case', 'Is the case free of dents?'],
].map(([id, text]) => ({
  id,
  text,
  answerType: 'RADIO',
  mandatory: true,
  validAnswers: [
    { id: 'yes', text: 'Yes' },
    { id: 'no', text: 'No' },
  ],
}))
