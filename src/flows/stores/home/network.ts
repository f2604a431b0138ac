import { apiRoot } from '#device'
import { sleep } from '#shared'
import { readOr } from '../../toolkit/index.ts'
import type { StoreHome } from './store-home.ts'

/** How often the connection is looked at, in milliseconds. */
const interval = 5000

/** Shows whether the computer is online: without that, phones can only come by cable. */
export async function watchNetwork(home: StoreHome): Promise<void> {
  const { document, toolkit, view } = home
  const { networkOn = { icon: 'wifi' }, networkOff = { icon: 'wifi_off' } } = document.icons
  let shown: boolean | undefined
  while (!toolkit.signal.aborted) {
    const isOnline = await readOr(false, () => apiRoot.api.net.isConnected().promise())
    if (isOnline !== shown) {
      home.isOnline = isOnline
      home.show()
      view.updateIfShown({
        networkIndication: isOnline ? { state: 'enabled', icon: networkOn } : { state: 'disabled', icon: networkOff },
      })
    }
    shown = isOnline
    await sleep(interval, toolkit.signal)
  }
}
