/** How the device's history answered a search. */
export enum TimelineSearchStatus {
  Ok = 'OK',
  InvalidIMEI = 'InvalidIMEI',
  IdentifierNotEligible = 'IdentifierNotEligible',
  IllegalEarliestTimeFormat = 'IllegalEarliestTimeFormat',
  IllegalLatestTimeFormat = 'IllegalLatestTimeFormat',
  LatestTimeBeforeEarliest = 'LatestTimeBeforeEarliest',
  NoSearchIdentifierInInput = 'NoSearchIdentifierInInput',
}
