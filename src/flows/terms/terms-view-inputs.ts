import type { Sent, TermsAndConditionsView } from '#contracts'
import type { Translate } from '#engine'
import { ActionControlKind, ActionState, ButtonId } from '#shared'
import type { TermsDocument, TermsOverrides } from './terms-document.ts'

export type TermsViewInput = Sent<TermsAndConditionsView['input']>

/** Caption keys of the terms' own document. */
enum TermsTextKey {
  AcceptCaption = 'accept_caption',
  DeclineCaption = 'decline_caption',
  Title = 'title',
  IAgree = 'i_agree',
  IUnderstand = 'i_understand',
  AdditionalAcceptCaption = 'additional_accept_caption',
  AdditionalTitle = 'additional_title',
  AdditionalIAgree = 'additional_i_agree',
  AdditionalIUnderstand = 'additional_i_understand',
  AdditionalInfo = 'additional_info',
}

/** Makes the inputs of the terms' two pages. */
export function createTermsViewInputs({
  document: { settings },
  overrides,
  tx,
}: {
  document: TermsDocument
  overrides: TermsOverrides
  tx: Translate
}) {
  const button = (id: ButtonId, caption: TermsTextKey, type: ActionControlKind) => ({
    id,
    type,
    state: ActionState.Enabled,
    strings: { caption: tx(caption) },
  })
  return {
    tAndCInput(): TermsViewInput {
      const accept = button(ButtonId.Accept, TermsTextKey.AcceptCaption, ActionControlKind.Primary)
      const decline = button(ButtonId.Decline, TermsTextKey.DeclineCaption, ActionControlKind.Text)
      const actions = settings.showDeclineButton ? [accept, decline] : [accept]
      const { checkboxDescriptions = [], checkboxLabels = [] } = settings.useCheckboxes ?? {}
      return {
        strings: {
          title: tx(TermsTextKey.Title),
          i_agree: tx(TermsTextKey.IAgree),
          i_agree_points: numberedPoints(tx, 'terms_and_conditions_i_agree_point'),
          i_understand: settings.showIUnderstand ? tx(TermsTextKey.IUnderstand) : undefined,
        },
        actions: overrides.staticPage ? [] : actions,
        checklist: Array.from({ length: Math.max(checkboxDescriptions.length, checkboxLabels.length) }, (_, index) => ({
          checkboxDescription: tx(checkboxDescriptions[index] ?? ''),
          checkboxLabel: tx(checkboxLabels[index] ?? ''),
        })),
        settings: { stickIAcceptSection: overrides.view?.stickIAcceptSection },
      }
    },

    additionalTAndCInput: (): TermsViewInput => ({
      strings: {
        title: tx(TermsTextKey.AdditionalTitle),
        i_agree: tx(TermsTextKey.AdditionalIAgree),
        i_agree_points: numberedPoints(tx, 'additional_terms_and_conditions_i_agree_point'),
        post_points_info: tx(TermsTextKey.AdditionalInfo),
        i_understand: tx(TermsTextKey.AdditionalIUnderstand),
      },
      actions: [button(ButtonId.Accept, TermsTextKey.AdditionalAcceptCaption, ActionControlKind.Primary)],
      checklist: [],
    }),
  }
}

/** The captions whose keys are numbered from 1 on, up to the first gap. */
export function numberedPoints(tx: Translate, prefix: string) {
  const points: ReturnType<Translate>[] = []
  for (;;) {
    const key = `${prefix}_${points.length + 1}`
    const point = tx(key)
    if (String(point) === key) return points
    points.push(point)
  }
}
