import { named, nothing, record, request, serviceTable, sticky, text } from './service-table.ts'

export enum VhiRequest {
  RegisterGlobalDeviceNotification,
  GetRules,
}

/** What becomes of a USB device that was plugged in: it passes as it is, or under other identifiers. */
export enum VhiDeviceReaction {
  Pass = 1,
  Fake,
}

/** Sent as the fake compatible identifier where the device keeps its own. */
export const passCompatibleId = '__QOR_PASS_COMPATIBLE_ID__'

/** A rule as it travels: the text of an expression that device identifiers are matched with. */
export interface VhiRuleText {
  rule: string
  hardwareID?: string
  compatibleID?: string
  passCompatibleID?: boolean
}

export interface VhiReaction {
  operationHandle: unknown
  reaction: VhiDeviceReaction
  fakeHardwareID?: string
  fakeCompatibleID?: string
  fakeInstanceId?: string
}

/** Asks about every USB device that is plugged into a store's computer. */
export const vhi = serviceTable('vhi', VhiRequest, {
  registerGlobalDeviceNotification: request(VhiRequest.RegisterGlobalDeviceNotification)
    .streams(sticky(record('getReaction')))
    .notifies(named<VhiReaction>()('deviceReaction'), nothing('unregister'))
    .survivesReconnection(),
  getRules: request(VhiRequest.GetRules, text('domain')).answers<{
    blacklist?: VhiRuleText[]
    whitelist?: VhiRuleText[]
  }>(),
})
