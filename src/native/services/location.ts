import { named, number, request, serviceTable } from './service-table.ts'

export enum LocationRequest {
  GetLocationState,
  SetLocationState,
  GetGpsLockStatus,
  ListenToLocationState,
  GetLocation,
}

export enum LocationMode {
  Off,
  GpsSensorOnly,
  BatterySaving,
  HighAccuracy,
}

export interface GeoPosition {
  latitude: number
  longitude: number
}

const durationMs = number('durationMs')
const position = named<GeoPosition>()('position')

/** Where the phone is, and how it finds out. */
export const location = serviceTable('location', LocationRequest, {
  getLocationState: request(LocationRequest.GetLocationState).answers<LocationMode>(),
  setLocationState: request(LocationRequest.SetLocationState, named<LocationMode>()('state')),
  getGPSLockStatus: request(LocationRequest.GetGpsLockStatus, durationMs)
    .answers<GeoPosition | undefined>()
    .watches(position),
  listenToLocationState: request(LocationRequest.ListenToLocationState).watches(
    named<{ enabled: boolean }>()('locationState'),
  ),
  getLocation: request(LocationRequest.GetLocation, durationMs).answers<GeoPosition | undefined>().watches(position),
})
