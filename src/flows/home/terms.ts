import type { Sent, TermsAndConditionsView } from '#contracts'
import { ActionControlKind, ActionState, ButtonId, type DockyraExitCode } from '#shared'
import { termsAndConditionsFlow } from '../terms/terms-and-conditions-flow.ts'
import type { Home } from './home.ts'
import { DockyraTextKey as Text } from './text-keys.ts'

type TermsInput = Sent<TermsAndConditionsView['input']>

/** Has the customer accept the terms, and answers how they left them. */
export async function showTerms(home: Home): Promise<DockyraExitCode> {
  const { document, device, reporter, toolkit } = home
  const { tncVariant, alwaysShowTnC } = document.landingPageSettings ?? {}
  const { exitCode } = await toolkit.flow(termsAndConditionsFlow, {
    device,
    logger: reporter.logger,
    channel: document.channel,
    variantId: tncVariant,
    viewInput: tncVariant ? undefined : tAndCInput(home),
    additionalViewInput: document.showAdditionalTandC ? additionalTAndCInput(home) : undefined,
    verifyAccepted: alwaysShowTnC ? false : undefined,
  })
  return exitCode
}

export function tAndCInput(home: Home): TermsInput {
  const { toolkit, document } = home
  const { tx } = toolkit
  const { showTnCIUnderstand, showTnCDeclineButton } = document.landingPageSettings ?? {}
  const { checkboxDescriptions = [], checkboxLabels = [] } = document.termsAndConditions?.useCheckboxes ?? {}
  const accept = action(ButtonId.Accept, tx(Text.TncAcceptCaption), ActionControlKind.Primary)
  const decline = action(ButtonId.Decline, tx(Text.TncDeclineCaption), ActionControlKind.Text)
  return {
    strings: {
      title: tx(Text.TncTitle),
      i_agree: tx(Text.TncIAgree),
      i_agree_points: numberedPoints(home, 'terms_and_conditions_i_agree_point'),
      i_understand: showTnCIUnderstand ? tx(Text.TncIUnderstand) : undefined,
    },
    actions: showTnCDeclineButton ? [accept, decline] : [accept],
    checklist: Array.from({ length: Math.max(checkboxDescriptions.length, checkboxLabels.length) }, (_, index) => ({
      checkboxDescription: tx(checkboxDescriptions[index] ?? ''),
      checkboxLabel: tx(checkboxLabels[index] ?? ''),
    })),
  }
}

export function additionalTAndCInput(home: Home): TermsInput {
  const { tx } = home.toolkit
  return {
    strings: {
      title: tx(Text.AddtitionalTncTitle),
      i_agree: tx(Text.AdditionalTncIAgree),
      i_agree_points: numberedPoints(home, 'additional_terms_and_conditions_i_agree_point'),
      post_points_info: tx(Text.AdditionalTncInfo),
      i_understand: tx(Text.AdditionalIUnderstand),
    },
    actions: [action(ButtonId.Accept, tx(Text.AdditionalTncAcceptCaption), ActionControlKind.Primary)],
    checklist: [],
  }
}

const action = (id: ButtonId, caption: Caption, type: ActionControlKind) => ({
  id,
  type,
  state: ActionState.Enabled,
  strings: { caption },
})

/** The points whose keys are numbered from 1 without a gap. */
function numberedPoints({ document, toolkit: { tx }, deviceInfo }: Home, key: string) {
  const { [deviceInfo.locale]: own, english } = document.strings ?? {}
  const known = own ?? english ?? {}
  const points: Caption[] = []
  while (`${key}_${points.length + 1}` in known) points.push(tx(`${key}_${points.length + 1}`))
  return points
}

type Caption = ReturnType<Home['toolkit']['tx']>
