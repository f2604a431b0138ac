import type { IconDescriptor } from '#contracts'
import { apiRoot } from '#device'
import type { FlowProcedure } from '#engine'
import { homeReadings } from '../../health/settings/home-readings.ts'
import { readOr, showPromptConfig } from '../../toolkit/index.ts'
import { log } from '../shell/home.ts'
import type { HomeDocument } from '../shell/home-document.ts'
import type { DockyraReporter } from '../shell/home-reporter.ts'

/** What the customer does about a newer version of the app. */
export enum AppUpdateDecision {
  Update = 'update',
  Ignore = 'ignore',
}

interface AppUpdateInput {
  store: HomeDocument['checkForUpdate']
  icon?: IconDescriptor | undefined
  strings: HomeDocument['strings']
  reporter: DockyraReporter
}

/** Looks for a newer version of the app, where the document asks for it, and offers it to the customer. */
export const appUpdateFlow: FlowProcedure<AppUpdateInput, void> = async toolkit => {
  const { store, icon, strings = {}, reporter } = toolkit.input
  if (!store?.checkForUpdate || !store.updatePrompt) return
  const updateAvailable = await readOr(false, () => homeReadings.appUpToDate.get())
  reporter.checkForAppUpdate({ updateAvailable })
  if (!updateAvailable) return

  toolkit.strings(strings)
  const { title, description, ignoreOption, updateOption } = store.updatePrompt
  const options = [
    { id: AppUpdateDecision.Ignore, ...ignoreOption },
    { id: AppUpdateDecision.Update, ...updateOption },
  ]
  const chosen = await showPromptConfig({ title, description, options, icon }, toolkit)
  const wantsUpdate = chosen === AppUpdateDecision.Update
  reporter.appUpdateDecision({ action: wantsUpdate ? AppUpdateDecision.Update : AppUpdateDecision.Ignore })
  if (wantsUpdate) apiRoot.api.update.deployUpdate().promise().catch(log.logError)
}
