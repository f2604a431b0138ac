import { expect, test, vi } from 'vitest'
import { apiRoot } from '#device'
import { startCloud } from '../cloud.testing.ts'
import { CloudErrorKind } from '../failures.ts'
import './cloud-api.ts'
import { AuditLogType } from './qor-cloud-types.ts'

const auditLogType = AuditLogType.Tradein
const device = { make: 'Aldermoor', model: 'AM-720' }

test('a file travels as text that any byte survives, and a refusal comes back as its status alone', async () => {
  const { cloudRequests } = await startCloud(() => ({ fileUpload: { status: 'PAYLOAD_TOO_LARGE', file: null } }))
  const { uploadFile } = apiRoot.api.qorCloud.cloudStorage
  const destination = { profileId: 42, key: 'rear.txt' }
  const answer = await uploadFile({ content: 'Größe ✓', contentType: 'text/plain', destination })
  expect(answer).toEqual({ status: 'PAYLOAD_TOO_LARGE' })
  await uploadFile({ content: new Uint8Array([0, 255]), contentType: 'image/png', destination })
  const files = cloudRequests.map(({ variables }) => (variables.input as { file: object }).file)
  expect(files).toMatchObject([
    { content: Buffer.from('Größe ✓').toString('base64'), destination: { profileId: '42' } },
    { content: 'AP8=' },
  ])
})

test('an event of the audit log may come in parts, and fails with the first part that does', async () => {
  let diffStatus = 'OK'
  await startCloud(({ query }) => {
    const part = /AuditData(Before|After|Diff)/.exec(query)?.[1]?.toLowerCase()
    const item = part ? { auditData: { [part]: part } } : { eventId: 'e1' }
    return { eventDetails: { status: part === 'diff' ? diffStatus : 'OK', item } }
  })
  const { eventDetails } = apiRoot.api.qorCloud.auditLog
  const input = { auditLogType, eventId: 'e1' }
  expect(await eventDetails(input, 'SeveralRequests')).toEqual({
    status: 'OK',
    item: { eventId: 'e1', auditData: { before: 'before', after: 'after', diff: 'diff' } },
  })
  diffStatus = 'SERVER_ERROR'
  await expect(eventDetails(input, 'SeveralRequests')).rejects.toMatchObject({ status: CloudErrorKind.Server })
})

test('articles that the service can not give are no error, but a status', async () => {
  await startCloud(({ query }, response) => {
    if (query.includes('searchItems')) return void response.destroy()
    return { getCategoryTree: { status: 'SERVER_ERROR', categories: [] } }
  })
  const { contentProvider } = apiRoot.api.qorCloud
  const failed = { status: 'SERVER_ERROR' }
  expect(await contentProvider.searchItems({ searchTerm: '', locale: 'en', deviceAttributes: device })).toEqual(failed)
  expect(await contentProvider.getCategoryTree({ locale: 'en', deviceAttributes: device })).toEqual(failed)
})

test('the monitor tells every state, and every change once', async () => {
  const page = { monitors: [{ name: 'auth', status: 'UP' }] }
  await startCloud(() => undefined, { statusPage: { apiUrl: 'https://status.example', intervalSec: 10 } })
  const fetched = vi.fn(async () => new Response(JSON.stringify(page)))
  vi.stubGlobal('fetch', fetched)
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const { monitor } = await apiRoot.api.qorCloud.getServiceMonitor()
  const told: unknown[] = []
  monitor.status(({ status }) => told.push(status)).statusChange(({ status }) => told.push(`now ${status}`))
  for (const status of ['UP', 'UP', 'DOWN']) {
    page.monitors = [{ name: 'auth', status }]
    await vi.advanceTimersByTimeAsync(10_000)
  }
  expect(told).toEqual(['UP', 'now UP', 'UP', 'DOWN', 'now DOWN'])
  monitor.callDone(undefined)
  await vi.advanceTimersByTimeAsync(30_000)
  expect(fetched).toHaveBeenCalledTimes(3)
})
