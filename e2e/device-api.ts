import { apiRoot, readRelayConfiguration } from '#device'
import { initializeNativeClientSets } from '#native'

// Loaded by a test into the app's page, beside the app.
initializeNativeClientSets(window.nativeConfiguration)

const tools = { api: apiRoot.api, readRelayConfiguration }
export type DeviceTools = typeof tools
Object.assign(window, { tools })
