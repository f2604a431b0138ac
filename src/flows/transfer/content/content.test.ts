import { expect, test, vi } from 'vitest'
import { TransferItemStatus, type TransferLink, TransferStatus, TransferContentType as Type } from '#device'
import type { TransferItem } from '#native'
import { JourneyExitCode, SessionStatus, TransferRole } from '#shared'
import { type SentBatch, sendContent } from './content-sender.ts'
import { DataSelectionEntries } from './data-selection-entries.ts'
import { judgeTransfer } from './exit-reason.ts'
import { PartialFiles } from './partial-files.ts'
import type { TransferStore } from './transfer-document.ts'
import { sizeOf } from './transfer-item.ts'
import { TransferProgressModel } from './transfer-progress-model.ts'
import { createTransferSession } from './transfer-session.ts'
import { DataSelectionTextKey } from './transfer-texts.ts'

const dataTypes = [
  { type: 'contacts', caption: 'Contacts', defaultSelected: true },
  { type: 'images', caption: 'Photos', defaultSelected: true },
  { type: 'sms', caption: 'Messages', defaultSelected: true },
]
const store = { dataTypes, inProgress: {} } as unknown as TransferStore
const tx = ((key: string, values: object) => `${key} ${values ? JSON.stringify(values) : ''}`) as never

const listed = (type: Type, count: number, size = 0): TransferItem[] =>
  Array.from({ length: count }, (_, place) => ({ uuid: '', type, details: { name: `${place}`, size } }))

function choose(free = 1000) {
  const entries = new DataSelectionEntries(store, tx, free, ['contacts', 'images'])
  entries.addItems([...listed(Type.Contacts, 450), ...listed(Type.Images, 5, 100), ...listed(Type.Sms, 3)])
  return entries
}

test('only what the new phone lacks is offered, and no more than fits', () => {
  const entries = choose(500)
  expect(entries.getDataSelectionInput(false).exceededCapacity).toBe(true)
  entries.addTargetItems([...listed(Type.Images, 2, 100), ...listed(Type.Contacts, 450)])
  expect(entries.getSelectedList().map(({ type, items }) => [type, items.length])).toEqual([
    ['contacts', 450],
    ['images', 3],
  ])
  expect(entries.getDataSelectionInput(false).exceededCapacity).toBe(false)
  entries.selectAll(true)
  expect(entries.getSelectedList()).toHaveLength(2)
  entries.close(['images', 'sms'], DataSelectionTextKey.DataSelectionNotAllowedCaption)
  entries.selectAll(true)
  expect(entries.getSelectedList().map(({ type }) => type)).toEqual(['contacts'])
  expect(entries.getDataSelectionInput(false).dataTypes.map(({ description }) => description)).toEqual([
    expect.anything(),
    expect.stringContaining('not_allowed'),
    expect.stringContaining('not_supported'),
  ])
})

function link(answer: (items: TransferItem[]) => TransferStatus, hasFailed = (_: TransferItem) => false) {
  const transferBatch = vi.fn(async (items: TransferItem[]) => {
    const failed = new Set(items.filter(hasFailed).map(({ uuid }) => uuid))
    return { status: answer(items), batchSize: 7, failed }
  })
  return { transferBatch, noMoreItems: vi.fn() } as unknown as TransferLink & { transferBatch: typeof transferBatch }
}

test('records go by the hundred and files one by one, until the other phone is full', async () => {
  const sent: SentBatch[] = []
  const open = link(() => TransferStatus.Ok)
  await sendContent(open, choose().getSelectedList(), new AbortController().signal, batch => sent.push(batch))
  expect(sent.map(({ items, isLastOfType, batchSize }) => [items.length, isLastOfType, batchSize])).toEqual([
    [200, false, 7],
    [200, false, 7],
    [50, true, 7],
    ...[1, 2, 3, 4, 5].map(place => [1, place === 5, 0]),
  ])
  // Of the photos, only those still get there that were on their way by then.
  const isTooLarge = ([item]: TransferItem[]) => item?.type === Type.Images && item.details.name === '0'
  const full = link(items => (isTooLarge(items) ? TransferStatus.InsufficientStorage : TransferStatus.Ok))
  await sendContent(full, choose().getSelectedList(), new AbortController().signal, () => {})
  expect(full.transferBatch.mock.calls.flatMap(([[item]]) => (item?.type === Type.Images ? item : []))).toHaveLength(3)
})

test('a contact that did not arrive is not counted with those of its batch that did', async () => {
  const sent: SentBatch[] = []
  const open = link(
    () => TransferStatus.Ok,
    ({ type, details }) => type === Type.Contacts && details.name === '7',
  )
  await sendContent(open, choose().getSelectedList(), new AbortController().signal, batch => sent.push(batch))
  const contacts = sent.filter(({ type }) => type === 'contacts')
  expect(contacts.map(({ items, status }) => [items.length, status === TransferItemStatus.Ok])).toEqual([
    [1, false],
    [199, true],
    [200, true],
    [50, true],
  ])
})

test('every byte counts once, and a broken file not at all', () => {
  const progressPerType = { images: { transferredItems: 0, totalItems: 2 } }
  const progress = { totalItems: 2, totalBytes: 2000, progressPerType }
  const model = new TransferProgressModel({ role: TransferRole.Target, tx, store, progress })
  const session = createTransferSession('', {} as never)
  model.initSessionTransfer(session)
  const files = new PartialFiles(model, () => {})
  files.progress({ id: 'a', size: 400, type: Type.Images })
  files.progress({ id: 'a', size: 900, type: Type.Images })
  model.updateProgress({ size: 1000, result: TransferItemStatus.Ok }, 'images', 1, files.take('a'), 0)
  files.progress({ id: 'b', size: 300, type: Type.Images })
  expect(model.progress.transferredBytes).toBe(1300)
  expect(judgeTransfer('lost', model, JourneyExitCode.Quit)).toEqual({
    reason: JourneyExitCode.PartiallyTransferred,
    state: SessionStatus.Fail,
  })
  model.updateProgress({ size: 1000, result: TransferItemStatus.GeneralError }, 'images', 1, files.take('b'), 0)
  expect(model.progress).toMatchObject({ transferredBytes: 1000, transferredItems: 1, failedItems: 1 })
  expect(model.isFinished()).toBe(true)
  model.updateDataTypeDetails(session, 'images', 1, 1000)
  model.closeSessionDatatypeDetails(session, SessionStatus.Incomplete)
  expect(session.transferInfo?.dataTransfers).toMatchObject([{ totalTransferred: 1, state: 'PartialTransferred' }])
})

test.each([
  ['did not let the app copy', { closed: ['images'] as const }, 'transfer_closed_types {"types":"Photos '],
  ['could not see to the end', { untold: ['images'] as const }, 'transfer_untold_types {"types":"Photos '],
  [
    "has in photos that the phone can't read",
    { progressPerType: { images: { transferredItems: 0, totalItems: 1 } } },
    '',
  ],
])('a transfer is incomplete without what the customer %s', (_, progress, text) => {
  const model = new TransferProgressModel({ role: TransferRole.Source, tx, store, progress: progress as object })
  expect(judgeTransfer('finished', model, JourneyExitCode.Quit)).toEqual({
    reason: JourneyExitCode.PartiallyTransferred,
    state: SessionStatus.Incomplete,
  })
  expect(model.getSummaryData().dataSent).toContain(text)
})

test("what the old phone can't read stays there, and is told", () => {
  const entries = new DataSelectionEntries(store, tx, 1000, ['contacts', 'images', 'sms'])
  const broken = (items: TransferItem[]) => items.map(item => ({ ...item, status: TransferStatus.NotSupported }))
  const nameless = { uuid: '', type: Type.Images, details: {} }
  entries.addItems([
    ...listed(Type.Contacts, 2),
    ...broken([...listed(Type.Images, 3, 100), nameless, ...listed(Type.Contacts, 1)]),
  ])
  entries.addTargetItems([...listed(Type.Images, 1, 100), nameless])
  entries.finishTypes(['contacts', 'images'])
  const counts = () => entries.getSelectedList().map(({ items, unreadable }) => [items.length, unreadable.length])
  const unchoosable = [
    [0, 3],
    [0, 0],
  ]
  expect(counts()).toEqual([[2, 1], ...unchoosable])
  entries.selectAll(false)
  expect(counts()).toEqual(unchoosable)
  const unreadable = expect.stringContaining('unreadable')
  const { dataTypes } = entries.getDataSelectionInput(false)
  expect(dataTypes.map(({ description }) => description)).toEqual([expect.anything(), unreadable, unreadable])
  expect(entries.getUntoldTypes()).toEqual(['sms'])
})

test('a kind is whole where as many have come as the old phone counts, and none where it counts none', () => {
  const entries = new DataSelectionEntries(store, tx, 1000, ['contacts', 'images', 'sms'])
  entries.setTotals({ contacts: 2, images: 3, sms: 0 })
  entries.addItems([...listed(Type.Contacts, 2), ...listed(Type.Images, 2)])
  expect(entries.getUntoldTypes()).toEqual(['images', 'sms'])
})

test('a size that is no number counts as not told', () => {
  const model = new TransferProgressModel({ role: TransferRole.Target, tx, store, progress: { totalBytes: 1024 } })
  const files = new PartialFiles(model, () => {})
  for (const size of [512, 'unknown']) files.progress({ id: 'a', size, type: Type.Images })
  expect(files.take('a')).toBe(512)
  expect(sizeOf('images', { size: 'unknown' })).toBe(0)
  expect(model.getSummaryData().dataSent).toContain('"from":"512 B"')
})

test('records take as long as those before them, and no time before the first have come', () => {
  vi.useFakeTimers()
  const progressPerType = { contacts: { transferredItems: 0, totalItems: 600 } }
  const model = new TransferProgressModel({ role: TransferRole.Target, tx, store, progress: { progressPerType } })
  const timeLeft = () => model.getInProgressData('contacts').timeIndication
  expect(timeLeft()).toContain('"..."')
  vi.advanceTimersByTime(4000)
  model.updateProgress({ result: TransferItemStatus.Ok }, 'contacts', 200, 0, 0)
  model.batchArrived('contacts', 200)
  expect(timeLeft()).toContain('{\\"time\\":8}')
})

test('files take as long as those before them, whatever the records weigh', () => {
  vi.useFakeTimers()
  const due = (totalItems: number) => ({ transferredItems: 0, totalItems })
  const progress = { totalBytes: 4e6, progressPerType: { contacts: due(200), images: due(4) } }
  const model = new TransferProgressModel({ role: TransferRole.Source, tx, store, progress })
  const timeLeft = () => model.getInProgressData('contacts').timeIndication
  vi.advanceTimersByTime(1000)
  model.updateProgress({ result: TransferItemStatus.Ok }, 'contacts', 200, 0, 180_000)
  model.batchArrived('contacts', 200)
  expect(timeLeft()).toContain('"..."')
  vi.advanceTimersByTime(2000)
  model.updateProgress({ size: 1e6, result: TransferItemStatus.Ok }, 'images', 1, 0, 0)
  expect(timeLeft()).toContain('{\\"time\\":6}')
})
