/** A service of others draws the carrier's stores, as a map and a list. */
export interface StoreLocatorView {
  input: {
    /** The map's identifier with that service. */
    token: string
    /** Only stores with these tags are shown. Commas stand between them. */
    tagSet: string
  }
  result: undefined
  events: {
    storeSelected: SelectedStore
    storeDirections: { url: string }
    /** The customer wants the details of a store. They come as the service tells them. */
    sendSmsLocationData: MapStore
    /** The service can't be reached. */
    mapFailed: undefined
  }
}

type Day = 'sunday' | 'monday' | 'tuesday' | 'wednesday' | 'thursday' | 'friday' | 'saturday'
type Network = 'facebook' | 'instagram' | 'twitter'

/** A store as the service tells of it. Any member may be missing. */
export type MapStore = Partial<
  Record<
    | 'id'
    | 'name'
    | 'streetaddress'
    | 'email'
    | 'phone'
    | 'website'
    | 'distance'
    | 'loc_lat'
    | 'loc_long'
    | Day
    | Network,
    string | number
  >
>

type Fact = string | number | undefined

/** The store that the customer chose, as the device's history takes it. */
export interface SelectedStore {
  storeId: Fact
  storeAddress: Fact
  email: Fact
  location: { latitude: Fact; longitude: Fact }
  msisdn: Fact
  storeName: Fact
  website: Fact
  distance: Fact
  openingHours: Record<Day, Fact>
  socialMedia: Record<Network, Fact>
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    StoreLocator: StoreLocatorView
  }
}
