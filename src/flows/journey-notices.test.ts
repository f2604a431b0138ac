import { expect, test, vi } from 'vitest'
import type { FlowProcedure } from '#engine'
import { DocumentError } from '#shared'
import { tellOfFailure } from './journey-notices.ts'
import { fakePhone, runFlow } from './toolkit/stage.testing.ts'

test('a wrong document is named to the customer, in plain words where the notices have no others', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  fakePhone({ documents: { errorHandling: { strings: { english: { action_caption_error_retry: 'Once more' } } } } })
  const error = new DocumentError('flows/wipe', 'variants', 'it is no list')
  const inEnglish: FlowProcedure<undefined, boolean | undefined> = async ({ flow, language }) => {
    language('english')
    return flow(tellOfFailure, { error, canRetry: true })
  }
  const customer = runFlow(inEnglish)
  const notice = await customer.sees('Prompt')
  expect(notice.input).toMatchObject({
    title: "That didn't work",
    description: 'The configuration "flows/wipe" can\'t be used: variants: it is no list',
    options: [{ caption: 'Close' }, { caption: 'Once more' }],
  })
  expect(log).toHaveBeenCalledWith(error)
  notice.done({ optionSelected: 'retry' })
  expect(await customer.result).toBe(true)
})
