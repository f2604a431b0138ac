import { apiRoot } from '#device'
import type { FlowToolkit } from '#engine'
import { type ErrorPromptConfig, ErrorPromptOption, readOr, showErrorPrompt } from '../../toolkit/index.ts'

type Asking = Pick<FlowToolkit, 'action' | 'strings' | 'tx' | 'view' | 'views'>

/** Whether the phone is online, after the customer was asked to connect it if need be. False when they give up. */
export async function checkInternetConnection(toolkit: Asking, errorStore: ErrorPromptConfig): Promise<boolean> {
  const isOnline = () => apiRoot.api.net.isConnected().promise()
  while (!(await toolkit.action(isOnline().catch(() => false)))) {
    const answer = await toolkit.action(showErrorPrompt(toolkit, errorStore, { errorCode: 'NO_CONNECTION' }))
    if (answer !== ErrorPromptOption.Retry) return false
  }
  return true
}

/** Tells the customer that a service did not answer. Whether they want to ask it again. */
export async function triesAgain(toolkit: Asking, errorStore: ErrorPromptConfig): Promise<boolean> {
  const isConnected = await toolkit.action(readOr(true, () => apiRoot.api.net.isConnected().promise()))
  const errorCode = isConnected ? 'SERVER_ERROR' : 'NO_CONNECTION'
  return (await toolkit.action(showErrorPrompt(toolkit, errorStore, { errorCode }))) === ErrorPromptOption.Retry
}
