import type { UserAction } from '#contracts'
import { ActionState, sleep } from '#shared'
import { captionsOfModel, DockyraStorageKey, homeStorage, openAddress, readOr } from '../../toolkit/index.ts'
import type { Home } from '../shell/home.ts'
import { closeButton } from '../shell/home-input.ts'
import { applyStatusBar } from '../shell/status-bar.ts'
import { DockyraTextKey as Text } from '../shell/text-keys.ts'
import { appUpdateFlow } from './app-update.ts'

/** How long an iPhone keeps its splash screen over the introduction, which it draws late. */
const iosSplashTime = 500

/** Introduces the app, and looks for a newer version of it meanwhile. Answers how the customer left the introduction. */
export async function showOnBoarding(home: Home): Promise<{ closeClicked?: boolean }> {
  const { toolkit, document, reporter, device, deviceInfo } = home
  const { externalEvent, view, views, flow } = toolkit
  const details = document.onBoardingDetails ?? {}
  const { model } = deviceInfo.deviceInfo
  toolkit.strings(captionsOfModel(document.strings ?? {}, Text.OnBoardingDescription, model))
  reporter.onBoardingStart()
  externalEvent('onBoardingStart', { isDisplayed: true })
  const { checkForUpdate: store, icons, strings } = document
  const update = flow(appUpdateFlow, { store, icon: icons?.checkForUpdate, strings, reporter })

  // The welcome page takes the same input and sends a part of the same events.
  const page = (
    details.useStepperOnBoarding ? views.SteppedOnBoarding : views.OnBoarding
  ) as typeof views.SteppedOnBoarding
  const screen = view(0, page, onBoardingInput(home))
  screen.on('onboardingUserInteraction', reporter.onboardingUserInteraction)
  screen.on('onboardingLinkInteraction', reporter.onboardingLinkInteraction)
  screen.on('pageSlide', reporter.onboardingSlide)
  screen.on('openLink', link => {
    if (details.passLinksClickToHostApp) externalEvent('onLinkClick', { link })
    else openAddress(device, link)
  })
  if (deviceInfo.platform === 'ios') void sleep(iosSplashTime).then(() => externalEvent('finishSplash', {}))
  else externalEvent('finishSplash', {})
  applyStatusBar('onEnter', details.statusBar)

  const [result] = await Promise.all([screen, update])
  if (result?.closeClicked) return result
  const action: UserAction = { view: 'onboarding', id: 'onboardingStart', type: 'button', info: {} }
  reporter.userAction(action)
  externalEvent('userAction', action)
  screen.remove()
  applyStatusBar('onExit', details.statusBar)
  return {}
}

/** Where the introduction stands for the terms, whoever has seen it counts as having accepted them. */
export async function countAsAccepted({ document }: Home): Promise<void> {
  if (!document.onBoardingDetails?.showOnBoardingUnlessTermsAndConditionsAccepted) return
  await readOr(undefined, () => homeStorage().updateStorage({ [DockyraStorageKey.AcceptedTerms]: 1 }))
}

/** What both onboarding views are given; each draws its own part of it. */
export function onBoardingInput({ document, toolkit: { tx }, launchCount }: Home) {
  const { landingPageSettings: settings = {}, onBoardingDetails: details = {}, icons } = document
  const { dismissOnSecondLoad = false, interval = 0 } = (launchCount > 1 && settings.autoDismiss) || {}
  const introList = details.introList?.map(({ skipButton, ...slide }) => ({
    ...slide,
    title: tx(slide.title ?? ''),
    description: tx(slide.description ?? ''),
    secondaryDescription: tx(slide.secondaryDescription ?? ''),
    skipButton: skipButton && {
      id: skipButton.id,
      state: ActionState.Enabled,
      strings: { caption: tx(skipButton.caption) },
    },
  }))
  return {
    strings: {
      title: tx(Text.OnBoardingTitle),
      description: tx(Text.OnBoardingDescription),
      button_caption: tx(Text.OnBoardingButtonCation),
      intro_steps_title: tx(Text.OnBoardingIntroSteps),
      on_boarding_next_arrow: tx(Text.OnBoardingNextArrow),
      on_boarding_prev_arrow: tx(Text.OnBoardingPrevArrow),
      onboarding_device_details_title: tx(Text.OnBoardingDeviceDetailsCaption),
      terms_and_conditions: details.showOnBoardingTermsAndConditions ? tx(Text.OnBoardingTermsAndConditions) : '',
      on_boarding_banner_title: '',
      on_boarding_quote_title: '',
      on_boarding_quote_description: '',
      on_boarding_quote_button_caption: '',
      on_boarding_quote_unique_code_caption: '',
      on_boarding_expired_quote_title: '',
      on_boarding_expired_quote_caption: '',
    },
    introList: introList ?? [],
    button: details.enableClose ? closeButton : undefined,
    deviceInfo: {},
    autoDismiss: { active: dismissOnSecondLoad, interval },
    image: { icon: details.imageUri ?? '', iconType: 'uri' as const, showTitleInImage: true },
    logoIcon: details.logoIcon,
    forceShowNavigation: details.forceShowNavigation ?? false,
    icons,
  }
}
