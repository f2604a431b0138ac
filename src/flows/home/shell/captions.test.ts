import { expect, test } from 'vitest'
import type { Translate } from '#engine'
import { readDocument } from '#shared'
import { packagedDocument } from '../../toolkit/stage.testing.ts'
import { additionalTAndCInput, tAndCInput } from '../start/ask-for-terms.ts'
import { onBoardingInput } from '../start/onboarding.ts'
import type { Home } from './home.ts'
import { homeDocument } from './home-document.ts'
import { mobileDockyraInput } from './home-input.ts'

test('every caption of the home screen, its introduction and its terms has its words', () => {
  const document = readDocument(homeDocument, packagedDocument(homeDocument.name))
  const asked: string[] = []
  const tx = ((key: string) => {
    asked.push(key)
    return key
  }) as unknown as Translate
  const home = { document, toolkit: { tx }, deviceInfo: { locale: 'english' }, launchCount: 1 } as Home
  mobileDockyraInput({ document, tx, deviceInfo: { make: '', model: '' }, framework: {} })
  for (const makeInput of [onBoardingInput, tAndCInput, additionalTAndCInput]) makeInput(home)

  expect(asked.length).toBeGreaterThan(40)
  // A fact on its own is its own caption.
  const missing = asked.filter(key => key && !key.startsWith('${') && !document.strings?.english?.[key])
  expect(missing).toEqual([])
})
