/*
 * Gathers one summary record of a transfer, step by step, in a single object that the class
 * changes in place. Each kind starts as unsupported, is then described with what was available and
 * selected, and at the end gets its outcome. The description has to come before the outcome,
 * because an outcome is dropped for a kind that has none yet.
 */
import { JourneyExitCode } from '#shared'
import type { TransferDataTypeKey } from './transfer-document.ts'

interface TransferredKind {
  supported: boolean
  selected: boolean
  filesCount?: number
  /** In bytes. */
  size?: number
  transferred?: { status: string; size: number; count: number }
}

type LoggedKind = keyof typeof loggedKinds

/** The kinds that the record has, by what the journey calls them. It keeps no count of messages with media and of apps. */
const loggedKinds = {
  audio: 'audios',
  callLogs: 'callLogs',
  contacts: 'contacts',
  images: 'images',
  documents: 'documents',
  sms: 'sms',
  videos: 'videos',
} as const

/**
 * A function, so that no two kinds share one object.
 */
const unsupported = (): TransferredKind => ({ supported: false, selected: false })

const initialRecord = () => ({
  deviceRole: 'source',
  apps: unsupported(),
  mms: unsupported(),
  audios: unsupported(),
  callLogs: unsupported(),
  contacts: unsupported(),
  images: unsupported(),
  documents: unsupported(),
  jobId: '',
  peerId: '',
  sms: unsupported(),
  selfId: '',
  sessionCode: '',
  videos: unsupported(),
  transactionResult: { result: 'notSelected' as string | undefined, totalTime: 0, estimatedTime: 0 },
})

export type TransferSessionRecord = ReturnType<typeof initialRecord>

/**
 * Outcomes are reworded for the record, so pending ends up as cancel; a status not listed here
 * becomes an empty string.
 */
const statuses: Partial<Record<string, string>> = {
  failed: 'fail',
  success: 'success',
  pending: 'cancel',
  cancel: 'cancel',
}
/**
 * An exit reason not listed here leaves the result undefined, which is why the type of result
 * allows it.
 */
const results: Partial<Record<string, string>> = {
  [JourneyExitCode.Quit]: 'cancel',
  [JourneyExitCode.Done]: 'success',
  [JourneyExitCode.Error]: 'fail',
}

/** Collects on the source what the one record of the whole transfer says. */
export class TransferSessionLog {
  private readonly record = initialRecord()

  constructor(sessionCode: string) {
    this.record.sessionCode = sessionCode
  }

  setSourceId(id: string): void {
    this.record.selfId = id
  }

  setTargetId(id: string): void {
    this.record.peerId = id
  }

  updateTransferableLog(key: TransferDataTypeKey, kind: Required<Omit<TransferredKind, 'transferred'>>): void {
    if (!(key in loggedKinds)) return
    // A selected kind counts as cancelled until its summary arrives, so one that never gets that
    // far still reads correctly.
    const status = kind.selected ? 'cancel' : 'notSelected'
    this.record[loggedKinds[key as LoggedKind]] = { ...kind, transferred: { status, size: 0, count: 0 } }
  }

  summaryTypeTransferLog(key: TransferDataTypeKey, transferred: { status: string; size: number; count: number }): void {
    const kind = key in loggedKinds ? this.record[loggedKinds[key as LoggedKind]] : undefined
    if (kind?.transferred) kind.transferred = { ...transferred, status: statuses[transferred.status] ?? '' }
  }

  summaryAdditions({ eta, reason, totalTime }: { eta: number; reason: string; totalTime: number }): void {
    this.record.transactionResult = { result: results[reason], estimatedTime: eta, totalTime }
  }

  toLog(): TransferSessionRecord {
    // Hands out the live record, not a copy, so later updates show in it too.
    return this.record
  }
}
