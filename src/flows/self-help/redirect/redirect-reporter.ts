import type { RedirectClickKind } from '#shared'
import { defineReporter, record } from '../../toolkit/index.ts'

/** Writes which page the customer was led to, and which way they went on. */
export const createRedirectReporter = defineReporter('redirectSessionGuid', {
  redirectStart: record('redirect_start', (variantId: string) => ({ variantId })),
  redirectCardSelected: record('redirect_card_selected', (cardId: string) => ({ cardId })),
  redirectClick: record('redirect_click', (kind: RedirectClickKind) => ({ kind })),
})
