/*
 * Answers sign-in calls from the phone's state, which holds one token and one user info record.
 * setIdentificationInfo writes the same token as setAuthToken, so the later call wins. logout
 * empties both, while clearSession leaves the token in place.
 */
import type { serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'

export const auth: Handlers<typeof serviceTables.auth> = {
  setAuthToken: ({ token }, { change }) => change({ token }),
  clearAuthToken: (_, { change }) => change({ token: '' }),
  getAuthToken: (_, { now }) => ({ token: now.token }),
  setRefreshToken() {},
  setIdentificationInfo: ({ token }, { change }) => change({ token }),
  getUserInfo: (_, { now }) => now.userInfo,
  setUserInfo: ({ userInfo }, { change }) => change({ userInfo }),
  logout: (_, { change }) => change({ token: '', userInfo: {} }),
  clearSession: (_, { change }) => change({ userInfo: {} }),
  scheduleSessionExpiry() {},
  setUponLoginTime() {},
  getSessionInfo: () => ({}),
  getTokenCustomData: () => ({}),
}
