/*
 * Maps the names of the transfer views to functions that import their components, so a view's code
 * is fetched only when its function is called. The keys have to equal the names that the engine's
 * nodes carry, since views are looked up by them.
 */
import { defineViews } from '../display/define-views.tsx'

/**
 * Shared by several names, so one module has to serve them all; repeated imports of it load it
 * once.
 */
const deviceMessages = () => import('./device-messages.tsx')

export const views = defineViews({
  AndroidToggleUSBDebugging: deviceMessages,
  AppleLaunchAgent: deviceMessages,
  AppleTrustMessage: deviceMessages,
  ConnectDevice: () => import('./connect-device.tsx'),
  ConnectDeviceMessage: deviceMessages,
  ConnectFromDevice: () => import('./connect-from-device.tsx'),
  ConnectionMethods: () => import('./connection-methods.tsx'),
  ConnectivityAppDelivery: () => import('./connectivity-app-delivery.tsx'),
  DataSelection: () => import('./data-selection.tsx'),
  PairingExecute: () => import('./pairing-execute.tsx'),
  PairingMethods: () => import('./pairing-methods.tsx'),
  Permissions: () => import('./permissions.tsx'),
  RoleSelection: () => import('./role-selection.tsx'),
  TransferProgress: () => import('./transfer-progress.tsx'),
})
