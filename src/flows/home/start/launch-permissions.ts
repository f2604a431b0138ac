import type { Home } from '../shell/home.ts'
import { applyStatusBar } from '../shell/status-bar.ts'
import { askAboveHome } from './ask-above-home.ts'

/** Asks for the permissions that the document wants from the start. */
export async function requestLaunchPermissions(home: Home): Promise<void> {
  const { document, deviceInfo, input } = home
  const { permissions, statusBar, stopEnforce = true } = document.requestPermissionsOnLaunch ?? {}
  applyStatusBar('onEnter', statusBar)
  await askAboveHome(home, {
    device: deviceInfo.device,
    permissionsListForRequest: permissions,
    appBar: input.showAppBar ? { show: true, title: String(input.strings.title ?? '') } : undefined,
    forceAccept: !stopEnforce,
  })
  applyStatusBar('onExit', statusBar)
}
