import { cloudEndpoint } from './endpoint.ts'

/** The one store there is, where the ready phones are. */
const store = {
  name: 'Kintavo Strand',
  legalName: 'Kintavo Retail Ltd',
  locationId: 'LDN014',
  coordinates: { latitude: 51.5073, longitude: -0.1278 },
  address: {
    street: ['14 Strand'],
    city: 'London',
    stateOrProvinceCode: '',
    postalCode: 'WC2N 5HR',
    country: 'GB',
    residential: false,
  },
  contact: { ownerName: 'Kintavo', personName: 'Priya Nair', phone: '+442079460014', email: 'strand@kintavo.example' },
  channel: 'Retail',
  storeBrandOrType: 'Flagship',
  notes: '',
}

/** The name of the computer in that store. */
const computerName = 'KINTAVO-STORE-7'

/** Roughly, which will do for a town. */
function distanceKm({ latitude, longitude }: { latitude: number; longitude: number }): number {
  const { coordinates } = store
  const kmPerDegree = 111
  const across = (longitude - coordinates.longitude) * Math.cos((latitude * Math.PI) / 180)
  return Math.hypot(latitude - coordinates.latitude, across) * kmPerDegree
}

const done = () => ({ status: 'OK' })

/** Knows the carrier's stores. */
export const serviceLocation = cloudEndpoint(
  `
  scalar Anything
  scalar GetLocationByIdInput
  scalar GetNearestLocationsInput
  scalar GetLocationByComputerNameInput
  scalar GetAreasByCoordinatesInput
  scalar UpsertLocationInput
  scalar RemoveLocationInput
  scalar AddComputerToLocationInput
  scalar RemoveComputerFromLocationInput
  scalar MoveComputerFromLocationToAnotherLocationInput

  type Query {
    getLocationById(input: GetLocationByIdInput!): OneLocation
    getNearestLocations(input: GetNearestLocationsInput!): NearestLocations
    getLocationByComputerName(input: GetLocationByComputerNameInput!): Locations
    getAreasByCoordinates(input: GetAreasByCoordinatesInput!): Areas
  }
  type Mutation {
    upsertLocation(input: UpsertLocationInput!): Outcome
    removeLocation(input: RemoveLocationInput!): Outcome
    addComputerToLocation(input: AddComputerToLocationInput!): Outcome
    removeComputerFromLocation(input: RemoveComputerFromLocationInput!): Outcome
    moveComputerFromLocationToAnotherLocation(input: MoveComputerFromLocationToAnotherLocationInput!): Outcome
  }
  type Outcome { status: String errorMessage: String }
  type OneLocation { status: String errorMessage: String location: Location }
  type Locations { status: String errorMessage: String locations: [Location!] }
  type NearestLocations { status: String errorMessage: String locationsAndProximity: [Nearby!] }
  type Nearby { proximityKm: Float location: Location }
  type Areas { status: String errorMessage: String areas: [Area!] }
  type Area { name: String placeType: String countryCode: String locationId: String }
  type Location {
    name: String
    legalName: String
    locationId: String
    coordinates: Coordinates
    address: Address
    contact: Contact
    channel: String
    storeBrandOrType: String
    legacyProductKeys: Anything
    notes: String
  }
  type Coordinates { latitude: Float longitude: Float }
  type Address {
    street: [String!]
    city: String
    stateOrProvinceCode: String
    postalCode: String
    country: String
    residential: Boolean
  }
  type Contact { ownerName: String personName: String phone: String email: String }
`,
  {
    getLocationById: ({ input }: { input: { locationId: string } }) =>
      input.locationId.toUpperCase() === store.locationId ? { status: 'OK', location: store } : { status: 'OK' },
    getNearestLocations({
      input,
    }: {
      input: { coordinates: { latitude: number; longitude: number }; proximityKm: number }
    }) {
      const proximityKm = distanceKm(input.coordinates)
      const isNear = proximityKm <= input.proximityKm
      return { status: 'OK', locationsAndProximity: isNear ? [{ proximityKm, location: store }] : [] }
    },
    getLocationByComputerName: ({ input }: { input: { computerName: string } }) =>
      input.computerName === computerName ? { status: 'OK', locations: [store] } : { status: 'UNKNOWN_COMPUTER_NAME' },
    getAreasByCoordinates: () => ({
      status: 'OK',
      areas: [{ name: 'London', placeType: 'CITY', countryCode: 'GB', locationId: store.locationId }],
    }),
    upsertLocation: done,
    removeLocation: done,
    addComputerToLocation: done,
    removeComputerFromLocation: done,
    moveComputerFromLocationToAnotherLocation: done,
  },
)
