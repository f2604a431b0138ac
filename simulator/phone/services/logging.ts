/*
 * Queues log events and posts them to the cloud in batches. Both writeEvents and the watch on
 * isOnline start a delivery, and an event leaves the queue only after the cloud has accepted it.
 * getLogsDeliveryStatus judges by what is still queued.
 */
import type { LogEvent, serviceTables } from '#native/services'
import type { Call, Handlers } from '../handlers.ts'
import { isOnline } from '../phone-state.ts'

/** Brings what the app logs to the maker's cloud, in order, as soon as the phone is online. */
export function logging(): Handlers<typeof serviceTables.logging> {
  const waiting: LogEvent[] = []
  let delivery: Promise<void> | undefined
  let isWatching = false

  function deliver(call: Call): void {
    // Only one delivery runs at a time, since two would send the same events twice. Events written
    // meanwhile are picked up by the running loop.
    delivery ??= deliverAll(call).finally(() => {
      delivery = undefined
    })
  }

  async function deliverAll(call: Call): Promise<void> {
    while (waiting.length > 0 && isOnline(call.now)) {
      const logs = [...waiting]
      // After a failed post the batch stays queued until the next write or the next return of the
      // network.
      if (!(await reachesCloud(call, logs))) return
      // Removes just what was sent: if a third event arrives while two are being posted, splice(0,
      // 2) leaves it for the next round.
      waiting.splice(0, logs.length)
    }
  }

  return {
    writeEvents({ logs }, call) {
      waiting.push(...logs)
      // The network may come back long after the app asked.
      if (!isWatching) void call.watch(isOnline, () => deliver(call))
      isWatching = true
      deliver(call)
    },
    async getLogsDeliveryStatus({ eventIds, timeoutMS }, call) {
      // Without a running delivery this goes on at once, as undefined wins the race.
      await Promise.race([delivery, call.stopped(timeoutMS)])
      return eventIds.map(eventId => ({ eventId, delivered: !waiting.some(({ event_id }) => event_id === eventId) }))
    },
  }
}

async function reachesCloud({ now }: Call, logs: LogEvent[]): Promise<boolean> {
  const { imei, phoneNumber, serialNumber, frameworkId, token } = now
  const device = { IMEI: imei, MSISDN: phoneNumber, Serial: serialNumber, frameworkId }
  try {
    const { ok } = await fetch(`${globalThis.location?.origin ?? ''}/cloud/logRecords`, {
      method: 'POST',
      headers: { Authorization: `Bearer ${token}` },
      body: JSON.stringify({ device, logs }),
    })
    // A refusal by the cloud and a failed connection both come out as false, which keeps the
    // batch.
    return ok
  } catch {
    return false
  }
}
