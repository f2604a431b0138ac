import { apiRoot } from '#device'
import type { FlowToolkit } from '#engine'
import { type ErrorPromptConfig, ErrorPromptOption, showErrorPrompt } from '../../../toolkit/index.ts'

/** Whether the phone is online, after the customer was asked to connect it if need be. False when they give up. */
export async function checkInternetConnection(
  toolkit: Pick<FlowToolkit, 'action' | 'strings' | 'tx' | 'view' | 'views'>,
  errorStore: ErrorPromptConfig,
): Promise<boolean> {
  const isOnline = () => apiRoot.api.net.isConnected().promise()
  while (!(await toolkit.action(isOnline().catch(() => false)))) {
    const answer = await toolkit.action(showErrorPrompt(toolkit, errorStore, { errorCode: 'NO_CONNECTION' }))
    if (answer !== ErrorPromptOption.Retry) return false
  }
  return true
}
