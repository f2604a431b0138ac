/*
 * Checks the documents that the simulator adds to the packaged ones: that they satisfy their
 * contracts, that they appear only in the "everyJourney" configuration, and that their English
 * strings hold the app's own words. Each test gets its document from findDocument, with a ready
 * phone whose configuration is overridden.
 */
import { expect, test } from 'vitest'
import { checkDocument } from '../../src/flows/toolkit/documents/document-contracts.testing.ts'
import { lateWords } from '../../src/views/widgets/text/all-words.ts'
import { withOwnWords } from '../../src/views/widgets/text/own-words.ts'
import { findDocument } from './documents.ts'
import { readyPhones } from './ready-phones.ts'

/**
 * Cuts the family's folder and the ending: "../documents/x/flows/a.json" becomes "flows/a". Two
 * families may add to one document, hence the Set below.
 */
const added = Object.keys(import.meta.glob('../documents/*/**/*.json')).map(path =>
  path.replace(/^..\/documents\/[^/]+\/|\.json$/g, ''),
)

test.each([...new Set(added)])('with every journey, "%s" is as its contracts want it', name => {
  // A document that isn't found is checked as an empty one.
  const document = findDocument({ ...readyPhones['Healthy Android'](), configuration: 'everyJourney' }, name) ?? {}
  const contracts = checkDocument(name, document)
  // Stores that name an endpoint are read by the cloud services, which have no contracts.
  const isStore = JSON.stringify(document).includes('/cloud/')
  expect(isStore || contracts > 0, 'a contract in a file named …-document.ts').toBe(true)
})

test('families add to the packaged documents, and only for a phone with every journey', () => {
  const journeysOf = (configuration: 'packaged' | 'everyJourney') => {
    const home = findDocument({ ...readyPhones.iPhone(), configuration }, 'applications_user_mobile_dockyra')
    return (home as { journeys: { id: string }[] }).journeys.map(({ id }) => id)
  }
  expect(journeysOf('packaged')).not.toContain('termsAndConditions')
  // Also proves that no packaged journey gets lost when families add theirs.
  expect(journeysOf('everyJourney')).toEqual(expect.arrayContaining([...journeysOf('packaged'), 'termsAndConditions']))
})

test.each(['applications_user_mobile_dockyra', 'flows/retailDockyra'])(
  'translators find all that the app itself says in "%s"',
  name => {
    const document = findDocument({ ...readyPhones.iPhone(), configuration: 'everyJourney' }, name)
    const { english = {} } = (document as { strings: Record<string, Record<string, string>> }).strings
    const ownWords = Object.entries(withOwnWords(lateWords)).map(([key, word]) => [`word_${key}`, word])
    // Further strings are allowed; a missing or different word fails.
    expect(english).toMatchObject(Object.fromEntries(ownWords))
  },
)
