/** A span of time as configuration writes it. What is left out is none. */
export interface DurationRecord {
  years?: number | undefined
  months?: number | undefined
  days?: number | undefined
  hours?: number | undefined
  minutes?: number | undefined
  seconds?: number | undefined
  milliseconds?: number | undefined
}

const hour = 60 * 60 * 1000
const day = 24 * hour

/** A month counts as 30 days, and a year as 365. */
export function durationToMilliseconds(duration: DurationRecord): number {
  const { years = 0, months = 0, days = 0, hours = 0, minutes = 0, seconds = 0, milliseconds = 0 } = duration
  return (years * 365 + months * 30 + days) * day + ((hours * 60 + minutes) * 60 + seconds) * 1000 + milliseconds
}

/** Begun hours count in full. Of a time that has passed it is how long ago that was, below zero. */
export function hoursUntil(date: Date | string, reference: Date | string = new Date()): number {
  return Math.ceil((new Date(date).getTime() - new Date(reference).getTime()) / hour)
}

/** Begun days count in full. */
export function daysBetween(one: Date | string, other: Date | string): number {
  return Math.ceil(Math.abs(new Date(one).getTime() - new Date(other).getTime()) / day)
}
