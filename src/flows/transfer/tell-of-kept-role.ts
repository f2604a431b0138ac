import type { FlowProcedure, LanguageTables } from '#engine'
import type { JourneyNotifications, JourneyToolkit, ShellEvents } from '../journey.ts'
import { runWithin, showPromptConfig } from '../toolkit/index.ts'
import type { DefaultSmsHandler } from './default-sms-handler.ts'

const notice = {
  title: 'sms_role_kept_title',
  description: 'sms_role_kept_description',
  options: [
    { id: 'dismiss', caption: 'sms_role_kept_close', level: 'alternative' },
    { id: 'retry', caption: 'sms_role_kept_retry', level: 'primary' },
  ],
}
/** What it says where the journey has no words for it. */
const plainWords = {
  sms_role_kept_title: 'New text messages may get lost',
  sms_role_kept_description:
    'This app may still be the one that gets them, and it shows none. Try again, and choose the usual app if the phone asks.',
  sms_role_kept_close: 'Not now',
  sms_role_kept_retry: 'Try again',
}

/** Says that the phone keeps this app, for as long as there is a page, and has the customer try again. */
export async function tellOfKeptRole(
  toolkit: JourneyToolkit,
  sms: DefaultSmsHandler,
  texts: LanguageTables,
): Promise<void> {
  const { signal } = toolkit
  if (!signal.aborted) await runWithin(toolkit, keptRoleNotice, { sms, texts }, { signal })
}

const keptRoleNotice: FlowProcedure<
  { sms: DefaultSmsHandler; texts: LanguageTables },
  void,
  ShellEvents,
  JourneyNotifications
> = async toolkit => {
  const { input, strings } = toolkit
  strings({ english: plainWords })
  strings(input.texts)
  let isBack = false
  while (!isBack && (await showPromptConfig(notice, toolkit)) === 'retry') {
    isBack = await input.sms.revertSmsOwnershipPermission()
  }
}
