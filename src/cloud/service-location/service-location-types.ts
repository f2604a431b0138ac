export enum PlaceType {
  Country = 'COUNTRY',
  StateOrProvince = 'STATE_OR_PROVINCE',
  City = 'CITY',
  Other = 'OTHER',
}

export enum ServiceLocationStatus {
  Ok = 'OK',
  ServerError = 'SERVER_ERROR',
  InvalidInput = 'INVALID_INPUT',
  UnknownLocation = 'UNKNOWN_LOCATION',
  UnknownComputerName = 'UNKNOWN_COMPUTER_NAME',
  ComputerNameDuplicate = 'COMPUTER_NAME_DUPLICATE',
  NotFound = 'NOT_FOUND',
}

export interface GetNearestLocationsInput {
  coordinates: { latitude: number; longitude: number }
  numLocations: number
  proximityKm: number
}
