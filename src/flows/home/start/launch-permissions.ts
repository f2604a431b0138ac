import { runPermissionsFlow } from '../../toolkit/index.ts'
import type { Home } from '../shell/home.ts'
import { homeDocument } from '../shell/home-document.ts'
import { applyStatusBar } from '../shell/status-bar.ts'

/** Asks for the permissions that the document wants from the start. */
export async function requestLaunchPermissions({
  document,
  deviceInfo,
  reporter,
  toolkit,
  input,
}: Home): Promise<void> {
  const { permissions, statusBar, stopEnforce = true } = document.requestPermissionsOnLaunch ?? {}
  applyStatusBar('onEnter', statusBar)
  await toolkit.flow(runPermissionsFlow, {
    device: deviceInfo.device,
    permissionsListForRequest: permissions,
    logger: reporter.logger,
    flowId: homeDocument.name,
    appBar: input.showAppBar ? { show: true, title: String(input.strings.title ?? '') } : undefined,
    forceAccept: !stopEnforce,
  })
  applyStatusBar('onExit', statusBar)
}
