import { isRecord, JourneyStep } from '#shared'
import { defineReporter, record } from '../../toolkit/index.ts'

/** What the phone's own transfer tells of one kind of content. */
const contentTypes = {
  images: 'images',
  apps: 'apps',
  audios: 'audios',
  callLogs: 'call_logs',
  contacts: 'contacts',
  documents: 'documents',
  mms: 'mms',
  sms: 'sms',
  videos: 'videos',
}

/** A record of the phone's own transfer. Those of type "transfer_info" tell what was moved. */
export type WirelessTransferStats = Record<string, unknown>

function mapTransferTypeStats(stats: unknown) {
  const { selected, supported, count_files, size, transferred } = isRecord(stats) ? stats : {}
  if (!selected) return { supported, selected: false }
  const moved = isRecord(transferred) ? transferred : {}
  return {
    supported,
    filesCount: count_files,
    selected: true,
    size,
    transferred: { count: moved.count, size: Number.parseFloat(String(moved.size)), status: moved.status },
  }
}

export const createWirelessTransferReporter = defineReporter('wirelessTransferSessionGuide', {
  logTransfer: record('journey_summary', (stats: WirelessTransferStats) => ({
    status: JourneyStep.Done,
    result: {
      jobId: stats.job_id,
      sessionCode: stats.session_code,
      deviceRole: stats.device_role,
      transactionResult: { result: stats.result, totalTime: stats.total_time, estimatedTime: stats.eta },
      selfId: stats.self_id,
      peerId: stats.peer_id,
      ...Object.fromEntries(
        Object.entries(contentTypes).map(([name, member]) => [name, mapTransferTypeStats(stats[member])]),
      ),
    },
  })),
  logJourneyIntroStart: record('journey_intro_start'),
  logPostTransferPromptStart: record('post_transfer_prompt_start'),
  logPostTransferPromptEnd: record('post_transfer_prompt_end', (action?: string) => ({ action })),
  logOSUninstallPromptStart: record('os_uninstall_prompt_start'),
  logOSUninstallPromptEnd: record('os_uninstall_prompt_end', (isRemoved: boolean) => ({
    action: isRemoved ? 'uninstall' : 'cancel',
  })),
})
