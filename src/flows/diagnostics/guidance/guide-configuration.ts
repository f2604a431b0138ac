/*
 * Builds the settings that lead a customer through one guide on the phone. Lower-cased device
 * facts choose the store, an id chooses the guide in it, and the guide's steps are merged with the
 * store's own overrides before their texts are translated. Theme colours and font sizes supply
 * defaults for dialogs and menu, and later spreads replace earlier ones, so the order of members
 * in the returned objects decides which value wins.
 */
import type { ThemeConfiguration } from '#contracts'
import { apiRoot, type Device } from '#device'
import type { Translate } from '#engine'
import { deepMerge, InstructionTextKey, inOrder } from '#shared'
import { loadDomainConfiguration, loadTheme, type PromptConfig, queryDeviceInfoByType } from '../../toolkit/index.ts'
import { type NativeStyle, themeToNativeStyle } from '../../toolkit/native-style.ts'
import { type GuideStep, type GuidesStore, guidanceDocument } from './guidance-document.ts'

/** What the guides for this make and model are known by. */
export async function guidesIdentifiers(device: Device) {
  const { OS, Make, Model } = await queryDeviceInfoByType(apiRoot, ['Make', 'Model', 'OS'], device)
  // The places are fixed as OS, make, model. A missing fact becomes an empty string rather than
  // dropping out, so "Android", null, "X1" gives ["android", "", "x1"].
  return { device: [OS, Make, Model].map(name => String(name ?? '').toLowerCase()) }
}

export async function fetchGuidesStore(device: Device): Promise<GuidesStore> {
  return loadDomainConfiguration(guidanceDocument, await guidesIdentifiers(device))
}

/** What the phone needs to lead the customer, in the app's own look and words. Nothing for an unknown guide. */
export async function buildGuideConfiguration(store: GuidesStore, guideId: string, tx: Translate) {
  const guide = store.guides.find(({ id }) => id === guideId)
  if (!guide) return undefined
  // The override is split off first, so that its content is merged into the theme instead of
  // staying in it as a member.
  const { guidanceStyleOverride, ...theme } = await loadTheme()
  const style = themeToNativeStyle(deepMerge(theme, guidanceStyleOverride) as ThemeConfiguration)
  const { menu, prompt: dialog } = guidanceStyleOverride?.overrides ?? {}
  const { guidanceCompletePrompt, guidanceMistakenlyClickPrompt, fontPath } = store.prompts
  // Theme defaults come first, then the configured dialog look, then the texts. As the text
  // members are set even when undefined, the configured look can't replace them.
  const dialogParams = (prompt: PromptConfig | undefined) => ({
    ...dialogStyle(style),
    ...dialog,
    ...dialogTexts(prompt, tx),
  })
  // A step's order number or box position that is missing or 0 goes out as -1. Store options can
  // replace the members above them, but not the supported package names, which come last.
  return {
    baseline: guide.baseline,
    instructions: stepsOf(store, guideId, guide.steps).map(step => ({
      ...step,
      instruction: String(tx(step.instruction)),
      entryOrderNumber: step.entryOrderNumber || -1,
      instructionBoxPosition: step.instructionBoxPosition || -1,
    })),
    guideCompleteDialogParams: dialogParams(guidanceCompletePrompt),
    oopsClickDialogParams: dialogParams(guidanceMistakenlyClickPrompt),
    focusedAreaColor: style.color.primary,
    menuParams: {
      exitMenuButtonColor: style.color.secondary,
      instructionsMenuColor: style.color.secondaryText,
      exitMenuButtonText: String(tx(InstructionTextKey.ExitMenuButtonText)),
      exitMenuButtonTextSize: style.fonts.default,
      instructionsMenuTextSize: style.fonts.h6,
      ...menu,
    },
    fontPath,
    ...store.options,
    supportedPackageNames: guide.supportedPackageNames,
  }
}

/** In their order. A step of this phone's own takes the place of the one for the same screen and version. */
function stepsOf({ overrides }: GuidesStore, guideId: string, steps: readonly GuideStep[]): GuideStep[] {
  const own = overrides.find(({ id }) => id === guideId)?.steps ?? []
  // Both order and version must be equal, and two absent versions count as equal. An own step for
  // order 2 thus replaces the general step 2 only when their versions agree; one that matches
  // nothing is simply added.
  const isSame = (a: GuideStep, b: GuideStep) =>
    a.order === b.order && a.operatingSystemVersion === b.operatingSystemVersion
  const others = steps.filter(step => !own.some(each => isSame(each, step)))
  return inOrder([...others, ...own])
}

function dialogStyle({ color, fonts }: NativeStyle) {
  return {
    backgroundColor: color.background,
    button1BackgroundColor: color.primary,
    button1TextColor: color.background,
    button1TextSize: fonts.h6,
    button2BackgroundColor: color.background,
    button2TextColor: color.primary,
    button2TextSize: fonts.h6,
    headerTextColor: color.primaryText,
    headerTextSize: fonts.h5,
    instructionsTextColor: color.secondaryText,
    instructionsTextSize: fonts.h6,
  }
}

function dialogTexts({ title = '', description = '', options = [] }: PromptConfig = {}, tx: Translate) {
  // Only the first two options become buttons. With a single option the second text stays
  // undefined, and a missing prompt runs through the same defaults.
  const [first, second] = options.map(({ caption = '' }) => String(tx(caption)))
  return {
    button1Text: first,
    button2Text: second,
    headerText: String(tx(title)),
    instructionsText: String(tx(description)),
  }
}
