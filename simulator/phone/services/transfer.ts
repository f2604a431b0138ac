/*
 * Plays both ends of a transfer of content between two phones. The target opens a line under its
 * own address, the source opens one to the address in the link details, and items, progress,
 * results and pings travel over it as messages. A connection test runs on a line of its own before
 * or beside that. Control commands carry flow events to whoever listens, and the address,
 * listeners, last source information and count of sorted contacts are shared by the handlers of
 * one phone.
 */
import { LinkType, type serviceTables, TransferContentType, type TransferItem, TransferStatus } from '#native/services'
import { deferred, generateGuid } from '#shared'
import type { Call, Handlers } from '../handlers.ts'
import { isIphoneOnItsOwn } from '../iphone-refusals.ts'
import { supportedTypes, visibleThings } from '../movable-content.ts'
import { decide } from '../permissions.ts'
import { openLine, openTarget } from '../phone-link.ts'
import type { PhoneState } from '../phone-state.ts'

/** How long two phones may take to find out whether they reach each other, and how often the source speaks in that time. */
const testTime = 25_000
const testInterval = 250

function notSupported(): never {
  throw new Error('notSupported')
}

/**
 * Builds the handlers anew at each call, because they share changing state in this closure. Two
 * calls give two addresses and two separate sets of listeners.
 */
export function transfer(): Handlers<typeof serviceTables.transfer> {
  const address = generateGuid()
  // The address in these details is the one that the target's line is opened under, so the other
  // phone must get it unchanged.
  const ownLink = () => ({ type: LinkType.LAN, details: { address, port: 1 } })
  /** Who listens to the events of the source's and of the target's flow. */
  const flowListeners = { source: new Set<FlowCall>(), target: new Set<FlowCall>() }
  /** What the source told of itself last, for whoever listens later in the same transfer. */
  let sourceInfo: unknown

  async function listenToFlow(side: 'source' | 'target', call: FlowCall) {
    flowListeners[side].add(call)
    // A latecomer gets the stored information at once, and it alone does: those already listening
    // had it when it was told.
    if (side === 'source' && sourceInfo !== undefined) call.fire('sourceInfo', sourceInfo)
    // The call stays registered for as long as this wait lasts. Afterwards it has to leave the
    // set, or later events would still be fired at it.
    await call.stopped()
    flowListeners[side].delete(call)
  }

  function tellFlow(side: 'source' | 'target', data: unknown) {
    const { eventName, eventData } = data as { eventName: string; eventData: unknown }
    for (const call of flowListeners[side]) call.fire(eventName, eventData)
    if (eventName === 'sourceInfo') sourceInfo = eventData
  }

  /** The address book takes in a hundred contacts from one look to the next. */
  let sortedContacts = 0
  function contactsToSort({ received }: PhoneState): number {
    // Returns what was left before this look and then counts off up to 100. With 250 contacts
    // received, successive looks give 250, 150, 50 and 0. A missing list counts as empty, and the
    // lower bound of 0 covers a list that has become shorter than the count.
    const left = Math.max((received?.[TransferContentType.Contacts]?.length ?? 0) - sortedContacts, 0)
    sortedContacts += Math.min(left, 100)
    return left
  }

  return {
    getSupportedContentTypes: (_, { now }) => supportedTypes(now),
    // Items reach the caller only through contentAvailable events, in the order of the requested
    // types; the handler itself returns nothing.
    listItems({ contentTypes, sendEventForXValues }, { fire, now }) {
      const items = contentTypes.flatMap(type =>
        visibleThings(now, type).map((details, position): TransferItem => {
          // Every fifteenth image is affected: positions 14, 29, 44 and so on, so 30 images hold
          // two broken ones.
          const isBroken = now.hasBrokenPhotos && type === TransferContentType.Images && position % 15 === 14
          const status = isBroken ? TransferStatus.NotSupported : TransferStatus.Ok
          // The id is made of type and position, so listing unchanged content again gives the same
          // ids.
          return { uuid: `${type}-${position}`, type, status, details: { ...details } }
        }),
      )
      const photos = items.filter(({ type }) => type === TransferContentType.Images)
      const givesUp = now.givesUpAtPhotos && photos.length > 0
      // Cuts the list halfway through the photos and drops all that follows, other types included.
      // With 5 items before 10 photos the cut is at 5 + 5 = 10, which leaves 5 photos. For an odd
      // number splice drops the fraction, so of 3 photos 1 is kept.
      if (givesUp) items.splice(items.indexOf(photos[0] as TransferItem) + photos.length / 2)
      // A step of zero or less would keep the loop below from ever ending, hence at least 1.
      const step = Math.max(sendEventForXValues, 1)
      for (let start = 0; start < items.length; start += step)
        fire('contentAvailable', items.slice(start, start + step))
      // Thrown only after the remaining items were sent, so the caller already holds a partial
      // list when the failure arrives.
      if (givesUp) throw new Error('The gallery is busy')
    },
    getQuantityAndSize: ({ contentTypes }, { now }) =>
      contentTypes.map(type => {
        const things = visibleThings(now, type)
        return { type, quantity: things.length, size: things.reduce((sum, { size }) => sum + size, 0) }
      }),
    writeItems: ({ items }) => ({
      results: items.map(({ uuid }) => ({ uuid, transferStatus: TransferStatus.Ok })),
      batchSize: items.length,
    }),
    listenToContentWrite: (_, { stopped }) => stopped(),

    getLinkDetails: ownLink,
    getSupportedLinkConnectionTypes: () => [LinkType.LAN],
    async openTransferLinkServer({ preferredConnectionTypes: types = [] }, call) {
      // The length has to be checked as well, because every() is true for an empty list: no
      // preference must not count as a wish for a hotspot.
      const line = openTarget(address, types.length > 0 && types.every(type => type === LinkType.Hotspot), call)
      call.hear('ping', ping => line.say({ ping }))
      call.fire('ready')
      // Keeps the line open until the caller sends close or the call is stopped, whichever comes
      // first.
      await Promise.race([new Promise<void>(resolve => call.hear('close', resolve)), call.stopped()])
      line.close()
    },
    async linkDevice({ linkDetails }, call) {
      const { fire, hear, stopped } = call
      // One message may carry several of these parts, and each becomes its own event. A pong is
      // compared with undefined, so that an empty or zero payload is still passed on.
      const line = openLine(linkDetails.details?.address, call, ({ result, progress, pong }) => {
        if (result) fire('transferResult', result)
        if (progress) fire('inFileProgress', progress)
        if (pong !== undefined) fire('pong', pong)
      })
      hear('transfer', items => line.say({ items }))
      // Goes out in the same form as a transfer, so the other end cannot tell a batch from a
      // whole.
      hear('transferBatch', items => line.say({ items }))
      hear('ping', ping => line.say({ ping }))
      fire('ready')
      await Promise.race([new Promise<void>(resolve => hear('close', resolve)), stopped()])
      line.close()
    },
    /** The source says something that only the target can hear, until both answer it: a browser tab may miss what comes at once. */
    async testConnection({ isTarget, linkDetails }, call) {
      const word = generateGuid()
      // The target offers its own address and the source takes the one it was given, so both meet
      // on the same line. The prefix keeps that line apart from the one for the transfer.
      const details = isTarget ? ownLink() : linkDetails
      const meetingPoint = details?.details?.address
      if (!meetingPoint) return false
      const heard = deferred<string>()
      const line = openLine(`test/${meetingPoint}`, call, ({ test, passed }) => {
        if (isTarget && test) line.say({ passed: test })
        // The target is satisfied by hearing the word and echoes it; the source is satisfied only
        // by the echo. On success both therefore return the same word, not true.
        if (isTarget ? test : passed) heard.resolve(String(test ?? passed))
      })
      // The line closes after 26 seconds, not as soon as the outcome is known. A source that
      // missed the echo repeats its word, and the target must still be there to answer again.
      setTimeout(() => line.close(), testTime + 1000)
      if (isTarget) call.fire('linkDetails', details)
      const speaking = isTarget ? undefined : setInterval(() => line.say({ test: word }), testInterval)
      const outcome = await Promise.race([heard.promise, call.stopped(testTime).then(() => false)])
      // For the target there is no interval, and clearInterval ignores undefined.
      clearInterval(speaking)
      return outcome
    },

    async control({ command: { name, data } }, call) {
      // Forgets the previous transfer, so that a listener who registers before the source speaks
      // again is not given old information.
      if (name === 'transferStart') sourceInfo = undefined
      if (name === 'setSourceFlowEventListener') return listenToFlow('source', call as FlowCall)
      if (name === 'setTargetFlowEventListener') return listenToFlow('target', call as FlowCall)
      if (name === 'sourceFlowEvent') tellFlow('source', data)
      if (name === 'targetFlowEvent') tellFlow('target', data)
      if (name === 'isIPValid') return !call.now.lacksAddress
      if (name === 'getLocalNetworkStatus' && isIphoneOnItsOwn(call.now)) {
        await decide(call, ['LocalNetwork'], 'find devices on your local network')
        return call.now.permissions.LocalNetwork === 'granted'
      }
      // Commands that did not return above answer true, including those that only passed on an
      // event. Asking for the extractor status also moves the count of sorted contacts on.
      return name === 'getExtractorStatus' ? { contactsExtractorQueueSize: contactsToSort(call.now) } : true
    },

    isDefaultSmsAppEnabled: (_, { now }) => now.permissions.defaultSmsApp === 'granted',
    async requestDefaultSmsApp(_, call) {
      await decide(call, ['defaultSmsApp'], 'be your app for text messages')
      return call.now.permissions.defaultSmsApp === 'granted'
    },
    revertDefaultSmsApp(_, { now: { permissions }, change }) {
      // The entry is removed, not set to a refusal, so that afterwards no decision is stored at
      // all.
      const { defaultSmsApp, ...others } = permissions
      change({ permissions: others })
    },

    transfer: notSupported,
    supportWifiDirect: () => false,
    getWifiDirectGroup: () => '',
    createWifiDirectService: notSupported,
    wifiDirectConnectToPeer: notSupported,
    getWifiDirectLinkDetails: notSupported,
    // There is never one to leave.
    wifiDirectCreateDestroyGroup: ({ createGroup }) => (createGroup ? notSupported() : true),
  }
}

/**
 * Loosens the types of the events, because a flow event's name is known only when it arrives.
 */
type FlowCall = Call<Record<string, unknown>>
