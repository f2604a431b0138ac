/*
 * Checks the rules that are easiest to break by a small edit: the ranking of severities, the
 * choice of a repair's reference, the filtering of report sections, the masking of IMEIs and the
 * recognition of ISO moments. Each test hands literal data to the functions and compares what they
 * return, with no state shared between tests.
 */
import { expect, test } from 'vitest'
import { isIsoDateString, Severity } from '#shared'
import { createCategorySummaries } from './category-summaries.ts'
import { getRepairReferenceValue, isReportSectionAllowed, maskImei } from './session-facts.ts'
import { getWorstSeverity } from './severities.ts'

test('the worst severity counts, in words and numbers alike, and only what was not dealt with remains', () => {
  // Wraps bare severities as items, since getWorstSeverity reads them from objects and returns the
  // severity just as the item wrote it.
  const worstOf = (...severities: (string | number)[]) => getWorstSeverity(severities.map(severity => ({ severity })))
  expect(worstOf('Major', 'Critical')).toBe('Critical')
  // Text and number share rank 1 here, and only a strictly lower rank replaces the earlier one, so
  // the text stays.
  expect(worstOf('Critical', Severity.Critical)).toBe('Critical')
  expect(worstOf(Severity.Minor, Severity.Blocker, 'Critical')).toBe(Severity.Blocker)
  // The search starts from None, and an unknown word ranks below even that, so neither an empty
  // list nor "odd" can displace it.
  expect([worstOf(), worstOf('odd')]).toEqual(['None', 'None'])

  const { getDiagnosticsCategories } = createCategorySummaries({ categories: [{ id: 'a', title: 'A' }] })
  // The Critical one has an action and so counts only before; Minor is what remains after. The
  // Blocker belongs to category b and must not leak into a.
  const suggestions = [
    { categoryId: 'a', severity: 'Critical', action: [{ id: 'done' }] },
    { categoryId: 'a', severity: 'Minor', action: [] },
    { categoryId: 'b', severity: 'Blocker' },
  ] as const
  expect(getDiagnosticsCategories([{ id: 'a' }], structuredClone(suggestions) as never)).toMatchObject([
    { title: 'A', beforeSeverity: 'Critical', afterSeverity: 'Minor' },
  ])
})

// An object chooses by channel: one that names only Retail says nothing for OnDevice, so qorRef
// gives Q1. Without any setting there is no reference, although the ticket has Q1.
test.each([
  ['partnerRef', 'OnDevice', undefined],
  ['', 'OnDevice', 'Q1'],
  [{ Retail: 'partnerRef' }, 'OnDevice', 'Q1'],
  [{ OnDevice: 'partnerRef' }, 'OnDevice', undefined],
  [undefined, 'OnDevice', undefined],
])('a repair is known by what %j chooses on %s: %s', (useRefKey, channel, reference) => {
  const repairTicketInformation = { referenceNumber: { useRefKey } } as never
  const session = {
    sessionInfo: { channel: [channel] },
    repairTicket: { input: { qorRef: 'Q1' }, output: { partnerRef: '' } },
  }
  expect(getRepairReferenceValue(session, { repairTicketInformation })).toBe(reference)
})

test('sections are left out, or the only ones; IMEIs are hidden; moments are told from other texts', () => {
  const allows = (include: string[] | undefined, exclude: string[] | undefined) =>
    isReportSectionAllowed({
      sectionsFiltering: { include: { RepairReturn: include }, exclude: { RepairReturn: exclude } },
      sectionName: 'header',
    })
  // Missing lists allow everything, a filled include list allows only its own names, and exclusion
  // wins over inclusion.
  expect([
    allows(undefined, undefined),
    allows(['header'], []),
    allows(['tests'], []),
    allows(['header'], ['header']),
  ]).toEqual([true, true, false, false])
  // Eleven digits give way to twelve x's, so fifteen digits become sixteen characters, while ten
  // are too few to match and stay as they are.
  expect([maskImei('354078122334012'), maskImei('1234567890')]).toEqual(['xxxxxxxxxxxx4012', '1234567890'])
  const texts = ['2026-01-02T10:00:00.000Z', '2026-01-02', '2026-01-02T10:00:00Z', '']
  expect(texts.map(isIsoDateString)).toEqual([true, false, false, false])
})
