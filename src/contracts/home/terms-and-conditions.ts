import type { ActionControlKind, ActionState } from '#shared'

/** The terms, as points to agree with or as a list to tick off. The flow ends the view. */
export interface TermsAndConditionsView {
  input: {
    strings: {
      title: string
      i_agree?: string
      /** Points may hold markup. */
      i_agree_points?: string[]
      post_points_info?: string
      /** Labels a box that must be ticked before anything can be pressed; without it there is none. */
      i_understand?: string | undefined
    }
    actions: { id: string; type?: ActionControlKind; state: ActionState; strings: { caption: string } }[]
    /** Takes the place of the points. */
    checklist?: { checkboxDescription: string; checkboxLabel: string }[]
    settings?: { stickIAcceptSection?: boolean }
  }
  result: { result: string } | undefined
  events: { actionClicked: { id: string }; linkSelected: { link: string } }
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    TermsAndConditions: TermsAndConditionsView
  }
}
