import type { Sent } from '#contracts'
import type { PromptFullScreenView } from '#contracts/prompts'
import type { FlowToolkit } from '#engine'
import { createTemplateScope } from '#shared'
import type { GatheredDeviceDetails } from '../../toolkit/index.ts'
import type { WipeDocument } from '../wipe-document.ts'
import { WipeTextKey as Key } from './wipe-text-keys.ts'
import { WipeOption as Option } from './wipe-vocabulary.ts'

type PageInput = Partial<Sent<PromptFullScreenView['input']>>

/** A stage of the wipe as the customer sees it. Texts are filled from the phone's facts. */
interface Page {
  title: Key
  description: Key
  icon: keyof WipeDocument['icons']
  options?: [id: Option, caption: Key, level: 'primary' | 'secondary'][]
}

const page = (title: Key, description: Key, icon: Page['icon'], options: Page['options'] = []): Page => ({
  title,
  description,
  icon,
  options,
})

const goOn: Page['options'] = [[Option.Continue, Key.WipeContinueButton, 'primary']]
const finish: Page['options'] = [[Option.Done, Key.WipeContinueButton, 'primary']]
const yesOrNo: Page['options'] = [
  [Option.No, Key.AreYouSureYouWantToWipeTheDeviceButtonNo, 'secondary'],
  [Option.Yes, Key.AreYouSureYouWantToWipeTheDeviceButtonYes, 'primary'],
]
const nothingErased = page(Key.WipeCanceledTitle, Key.WipeCanceledDescription, 'wipeCanceled', [
  [Option.Yes, Key.WipeContinueButton, 'primary'],
])

const pages = {
  initWipeViewInput: page(
    Key.InitializingWipeTitle,
    Key.InitializingWipeDescription,
    'areYouSureYouWantToWipeTheDevice',
  ),
  shouldContinueWithWipe: page(
    Key.AreYouSureYouWantToWipeTheDeviceTitle,
    Key.AreYouSureYouWantToWipeTheDeviceDescription,
    'areYouSureYouWantToWipeTheDevice',
    yesOrNo,
  ),
  prepareWipeViewInput: page(Key.PreparingWipeTitle, Key.PreparingWipeDescription, 'preparingWipe', [
    [Option.Cancel, Key.PreparingWipeCancelButton, 'primary'],
  ]),
  notEligibleWipeViewInput: nothingErased,
  wipeCanceledViewInput: nothingErased,
  androidWipeStarting: page(Key.AndroidWipeStartingTitle, Key.AndroidWipeStartingDescription, 'appleWipeStarting'),
  androidWipeSuccess: page(Key.AndroidWipeSuccessTitle, Key.AndroidWipeSuccessDescription, 'androidWipeSuccess', goOn),
  androidWipeFailed: page(Key.AndroidWipeFailedTitle, Key.AndroidWipeFailedDescription, 'androidWipeFailed', goOn),
  appleWipeStarting: page(Key.AppleWipeStartingTitle, Key.AppleWipeStartingDescription, 'appleWipeStarting'),
  applePendingTrust: page(
    Key.AppleWipePendingTrustTitle,
    Key.AppleWipePendingTrustDescription,
    'appleWipePendingTrust',
  ),
  appleActivatingDevice: page(Key.AppleWipeActivatingTitle, Key.AppleWipeActivatingDescription, 'appleActivating'),
  appleActivatedSuccessfully: page(Key.AppleWipeActivatedTitle, Key.AppleWipeActivatedDescription, 'appleActivated'),
  appleActivationFailed: page(
    Key.AppleWipeActivationFailedTitle,
    Key.AppleWipeActivationFailedDescription,
    'appleWipeFailed',
    finish,
  ),
  appleWipingDevice: page(Key.AppleWipingDeviceTitle, Key.AppleWipingDeviceDescription, 'appleWipingDevice'),
  appleWipeSuccess: page(Key.AppleWipeSuccessTitle, Key.AppleWipeSuccessDescription, 'appleWipeSuccess', goOn),
  appleWipeFailed: page(Key.AppleWipeFailedTitle, Key.AppleWipeFailedDescription, 'appleWipeFailed', goOn),
  startingAppleRecovery: page(Key.RecoveryWipeTitle, Key.RecoveryWipeDescription, 'appleWipeRecovery', yesOrNo),
  appleRecoverySuccess: page(
    Key.RecoveryWipeSuccessTitle,
    Key.RecoveryWipeSuccessDescription,
    'appleWipeRecovery',
    goOn,
  ),
  appleRecoveryFailed: page(Key.RecoveryWipeFailedTitle, Key.RecoveryWipeFailedDescription, 'appleWipeRecovery', goOn),
}

export type WipeViewState = keyof typeof pages
export type ActivationOutcome = 'success' | 'failedFMiP' | 'failed'

const locked = page(
  Key.AppleWipeActivationFailedFmipTitle,
  Key.AppleWipeActivationFailedFmipDescription,
  'appleWipeFailed',
  finish,
)

export type WipeViewController = ReturnType<typeof createWipeViewController>

/** One page that goes through all stages of the wipe. */
export function createWipeViewController(
  { icons }: WipeDocument,
  { tx, view, views }: Pick<FlowToolkit, 'tx' | 'view' | 'views'>,
  details: GatheredDeviceDetails,
) {
  const shown = view(0, views.PromptFullScreen, inputOf(pages.initWipeViewInput, details))

  function inputOf({ title, description, icon, options = [] }: Page, details: GatheredDeviceDetails, more?: object) {
    // Captions name the facts with or without "deviceInfo." before them.
    const { deviceInfo } = details
    const name = deviceInfo.friendlyName || deviceInfo.model
    const facts = createTemplateScope({ ...details, ...deviceInfo, name, ...more })
    return {
      title: tx(title, facts),
      description: tx(description, facts),
      icon: icons[icon],
      options: options.map(([id, caption, level]) => ({ id, caption: tx(caption, facts), level })),
      keepOnOptionSelected: true,
    } satisfies PageInput
  }

  return {
    /** Goes on to another stage. The last argument says why an Apple phone could not be activated, or fills the texts. */
    update(state: WipeViewState, details: GatheredDeviceDetails, extra?: ActivationOutcome | object): void {
      const next = extra === 'failedFMiP' && state === 'appleActivationFailed' ? locked : pages[state]
      shown.update(inputOf(next, details, Object(extra)))
    },
    /** The next option that the customer presses. */
    once: (): Promise<string> => shown.on('optionSelected'),
  }
}
