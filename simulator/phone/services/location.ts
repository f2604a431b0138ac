/*
 * Keeps the location mode in the phone's state and answers both position requests through locate.
 */
import { type GeoPosition, LocationMode, type serviceTables } from '#native/services'
import type { Call, Handlers } from '../handlers.ts'
import { isIphoneOnItsOwn } from '../iphone-refusals.ts'
import { decide } from '../permissions.ts'

/** Finds the phone at once, or not at all while its location is off. */
async function locate({ durationMs }: { durationMs: number }, call: Call<{ position: GeoPosition }>) {
  if (isIphoneOnItsOwn(call.now)) {
    await decide(call, ['LocationAlways'], 'use your location')
    // Looks at call.now again after decide, because the permission may have changed while the user
    // was asked.
    if (call.now.permissions.LocationAlways !== 'granted') throw new Error('missingPermission')
  }
  if (call.now.location === LocationMode.Off) {
    // With location off the caller waits out its time and gets undefined, not an error.
    await call.stopped(durationMs)
    return undefined
  }
  call.fire('position', call.now.position)
  return call.now.position
}

export const location: Handlers<typeof serviceTables.location> = {
  getLocationState: (_, { now }) => now.location,
  setLocationState: ({ state }, { change }) => change({ location: state }),
  // Watches a yes or no worked out from the mode, so every mode except Off is reported as enabled.
  listenToLocationState: (_, { fire, watch }) =>
    watch(
      ({ location }) => location !== LocationMode.Off,
      enabled => fire('locationState', { enabled }),
    ),
  getGPSLockStatus: locate,
  getLocation: locate,
}
