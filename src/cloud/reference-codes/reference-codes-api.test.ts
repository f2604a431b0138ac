import { expect, it } from 'vitest'
import { apiRoot } from '#device'
import { startCloud, testLogger } from '../cloud.testing.ts'
import './reference-codes-api.ts'

const input = { poolName: 'stores' }

it('a new code is what its record is filed under, unless that has a code already', async () => {
  const created = { status: 'CREATED_NEW', referenceCode: 'KT1' }
  await startCloud(() => ({ createReferenceCode: created }))
  const { referenceCodes } = apiRoot.api
  for (const [own, filedUnder] of [
    [{ StoreId: 's1' }, { StoreId: 's1', ReferenceCode: 'KT1' }],
    [{ ReferenceCode: 'KT0' }, { ReferenceCode: 'KT0' }],
  ]) {
    const { logger, records } = testLogger(own)
    expect(await referenceCodes.createReferenceCode({ input }, logger)).toEqual(created)
    expect(records.map(({ context }) => context)).toEqual([filedUnder])
    expect(logger.getAllContext()).toEqual(own)
  }
})

it('an existing code is recorded without asking the service', async () => {
  const { cloudRequests } = await startCloud(() => ({}))
  const { logger, records } = testLogger()
  const existing = { referenceCode: 'KT7', status: 'CREATED_NEW' }
  expect(await apiRoot.api.referenceCodes.createReferenceCode({ input }, logger, 'KT7')).toEqual(existing)
  expect(records[0]?.data).toMatchObject({ type: 'ReferenceCodes', method: 'createReferenceCode', output: existing })
  expect(cloudRequests).toEqual([])
})
