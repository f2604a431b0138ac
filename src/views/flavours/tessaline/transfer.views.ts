import { defineViews } from '../../display/define-views.tsx'

export const views = defineViews({
  ConnectFromDevice: { load: async () => (await import('./connect-from-device.tsx')).TessalineConnectFromDevice },
})
