import { DockyraExitCode } from '#shared'
import { termsAndConditionsFlow } from '../../terms/terms-and-conditions-flow.ts'
import { type TermsViewInput, termsPage } from '../../terms/terms-view-inputs.ts'
import type { Home } from '../shell/home.ts'
import { DockyraTextKey as Text } from '../shell/text-keys.ts'
import { openBareScreen } from './bare-screen.ts'

/** Has the customer accept the terms, and answers how they left them. */
export async function showTerms(home: Home): Promise<DockyraExitCode> {
  const { document, device, reporter } = home
  const { tncVariant, alwaysShowTnC } = document.landingPageSettings ?? {}
  const { flow, close } = openBareScreen(home)
  const answer = await flow(termsAndConditionsFlow, {
    device,
    logger: reporter.logger,
    channel: document.channel,
    variantId: tncVariant,
    viewInput: tncVariant ? undefined : tAndCInput(home),
    additionalViewInput: document.showAdditionalTandC ? additionalTAndCInput(home) : undefined,
    verifyAccepted: alwaysShowTnC ? false : undefined,
    mustAnswer: true,
  })
  await close()
  return answer?.exitCode ?? DockyraExitCode.Back
}

export function tAndCInput({ document, toolkit: { tx } }: Home): TermsViewInput {
  const { showTnCIUnderstand, showTnCDeclineButton } = document.landingPageSettings ?? {}
  return termsPage(tx, {
    title: Text.TncTitle,
    iAgree: Text.TncIAgree,
    points: 'terms_and_conditions_i_agree_point',
    iUnderstand: showTnCIUnderstand ? Text.TncIUnderstand : undefined,
    accept: Text.TncAcceptCaption,
    decline: showTnCDeclineButton ? Text.TncDeclineCaption : undefined,
    checkboxes: document.termsAndConditions?.useCheckboxes,
  })
}

export function additionalTAndCInput({ toolkit: { tx } }: Home): TermsViewInput {
  return termsPage(tx, {
    title: Text.AddtitionalTncTitle,
    iAgree: Text.AdditionalTncIAgree,
    points: 'additional_terms_and_conditions_i_agree_point',
    pointsInfo: Text.AdditionalTncInfo,
    iUnderstand: Text.AdditionalIUnderstand,
    accept: Text.AdditionalTncAcceptCaption,
  })
}
