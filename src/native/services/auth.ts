import { anything, record, request, serviceTable, text } from './service-table.ts'

export enum AuthRequest {
  SetAuthToken,
  ClearAuthToken,
  GetAuthToken,
  SetRefreshToken,
  Logout,
  SetIdentificationInfo,
  GetUserInfo,
  ClearSession,
  ScheduleSessionExpiry,
  GetSessionInfo,
  SetUserInfo,
  SetUponLoginTime,
  GetTokenCustomData,
}

/** Tokens for the cloud, and whoever is signed in. */
export const auth = serviceTable('auth', AuthRequest, {
  setAuthToken: request(AuthRequest.SetAuthToken, text('token')),
  clearAuthToken: request(AuthRequest.ClearAuthToken),
  getAuthToken: request(AuthRequest.GetAuthToken).answers<{ token: string }>(),
  setRefreshToken: request(AuthRequest.SetRefreshToken, text('token')),
  logout: request(AuthRequest.Logout),
  setIdentificationInfo: request(AuthRequest.SetIdentificationInfo, text('token'), anything('authConnection')),
  getUserInfo: request(AuthRequest.GetUserInfo).answers<Record<string, unknown> | undefined>(),
  clearSession: request(AuthRequest.ClearSession),
  scheduleSessionExpiry: request(AuthRequest.ScheduleSessionExpiry),
  getSessionInfo: request(AuthRequest.GetSessionInfo).answers<unknown>(),
  setUserInfo: request(AuthRequest.SetUserInfo, record('userInfo')),
  setUponLoginTime: request(AuthRequest.SetUponLoginTime),
  getTokenCustomData: request(AuthRequest.GetTokenCustomData).answers<unknown>(),
})
