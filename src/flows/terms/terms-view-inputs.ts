/*
 * Turns caption keys and settings into the inputs of the two pages of terms.
 * `createTermsViewInputs` chooses the keys, and `termsPage` translates them and builds the buttons
 * and the checklist. How many points a page has is stored nowhere: `numberedPoints` asks for one
 * caption after another until one is missing.
 */
import type { Sent } from '#contracts'
import type { TermsAndConditionsView } from '#contracts/home'
import type { Translate } from '#engine'
import { ActionControlKind, ActionState, ButtonId } from '#shared'
import type { TermsDocument, TermsOverrides } from './terms-document.ts'

/**
 * What `termsPage` makes, and also what a caller can bring in its place.
 */
export type TermsViewInput = Sent<TermsAndConditionsView['input']>

/** What a page of terms says, by caption key. The keys of its points begin alike and are numbered from 1. */
interface TermsPage {
  title: string
  iAgree: string
  points: string
  pointsInfo?: string | undefined
  iUnderstand?: string | undefined
  accept: string
  decline?: string | undefined
  checkboxes?: TermsDocument['settings']['useCheckboxes']
}

export function termsPage(tx: Translate, page: TermsPage): TermsViewInput {
  // A key that was left out gives undefined and never reaches the translation.
  const optional = (key: string | undefined) => (key ? tx(key) : undefined)
  const button = (id: ButtonId, type: ActionControlKind, caption: string) => ({
    id,
    type,
    state: ActionState.Enabled,
    strings: { caption: tx(caption) },
  })
  // Without checkboxes both lists are empty and so is the checklist. Otherwise the longer list
  // sets its length, and an empty key fills in for what the shorter one lacks.
  const { checkboxDescriptions = [], checkboxLabels = [] } = page.checkboxes ?? {}
  return {
    strings: {
      title: tx(page.title),
      i_agree: tx(page.iAgree),
      i_agree_points: numberedPoints(tx, page.points),
      post_points_info: optional(page.pointsInfo),
      i_understand: optional(page.iUnderstand),
    },
    actions: [
      button(ButtonId.Accept, ActionControlKind.Primary, page.accept),
      ...(page.decline ? [button(ButtonId.Decline, ActionControlKind.Text, page.decline)] : []),
    ],
    checklist: Array.from({ length: Math.max(checkboxDescriptions.length, checkboxLabels.length) }, (_, index) => ({
      checkboxDescription: tx(checkboxDescriptions[index] ?? ''),
      checkboxLabel: tx(checkboxLabels[index] ?? ''),
    })),
  }
}

/** The captions whose keys are numbered from 1 on, up to the first gap. */
function numberedPoints(tx: Translate, prefix: string) {
  const points: ReturnType<Translate>[] = []
  for (;;) {
    const key = `${prefix}_${points.length + 1}`
    const point = tx(key)
    // A caption that is missing comes back as its own key, which ends the list. With `_1`, `_2`
    // and `_4` there are two points, and `_4` is never asked for.
    if (String(point) === key) return points
    points.push(point)
  }
}

/** Makes the inputs of the two pages that the terms' own document describes. */
export function createTermsViewInputs({
  document: { settings },
  overrides,
  tx,
}: {
  document: TermsDocument
  overrides: TermsOverrides
  tx: Translate
}) {
  return {
    tAndCInput(): TermsViewInput {
      const page = termsPage(tx, {
        title: 'title',
        iAgree: 'i_agree',
        points: 'terms_and_conditions_i_agree_point',
        iUnderstand: settings.showIUnderstand ? 'i_understand' : undefined,
        accept: 'accept_caption',
        decline: settings.showDeclineButton ? 'decline_caption' : undefined,
        checkboxes: settings.useCheckboxes,
      })
      // `actions` has to follow the spread to replace the buttons. A page that is only to be read
      // keeps its texts and its checklist.
      return {
        ...page,
        actions: overrides.staticPage ? [] : page.actions,
        settings: { stickIAcceptSection: overrides.view?.stickIAcceptSection },
      }
    },

    // Gives no key to decline and no checkboxes, so this page has a single button and an empty
    // checklist. The overrides don't change it.
    additionalTAndCInput: (): TermsViewInput =>
      termsPage(tx, {
        title: 'additional_title',
        iAgree: 'additional_i_agree',
        points: 'additional_terms_and_conditions_i_agree_point',
        pointsInfo: 'additional_info',
        iUnderstand: 'additional_i_understand',
        accept: 'additional_accept_caption',
      }),
  }
}
