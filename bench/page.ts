import { captionUpdate } from './caption-update.tsx'
import { makeNativeCalls, nativeCall } from './native-call.ts'
import { openAndCloseViews } from './open-and-close-views.tsx'

/** What the bench runs in this page. */
const benches = { captionUpdate, nativeCall, makeNativeCalls, openAndCloseViews }
export type Benches = typeof benches
Object.assign(window, { benches })
