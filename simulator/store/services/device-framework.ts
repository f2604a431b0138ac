/*
 * Gets the store's app running on a cabled phone, then carries requests to it and answers back.
 * Sending and listening share one line for each cable, opened by whichever comes first and closed
 * when the cable is unplugged.
 */
import type { ServiceResponseRecord, serviceTables } from '#native/services'
import { sleep } from '#shared'
import type { Handlers } from '../../phone/handlers.ts'
import { allGranted } from '../../phone/permissions.ts'
import type { PhoneLine } from '../../phone/phone.ts'
import { type Cable, cableOf, whenPhone } from '../cables.ts'

/** How long it takes to put the store's app on a phone. */
const installation = 700

interface Agent {
  line: PhoneLine
  listeners: Set<(answer: ServiceResponseRecord) => void>
}

/**
 * Keyed by the cable object and not by its handle, so a new cable object gets a new line, and an
 * entry doesn't keep its cable alive.
 */
const agents = new WeakMap<Cable, Agent>()

function agentOn(handle: string): Agent {
  const cable = cableOf(handle)
  const known = agents.get(cable)
  if (known) return known
  const listeners: Agent['listeners'] = new Set()
  // An answer goes to whoever listens at that moment. Nothing is kept for later, so register
  // before sending.
  const line = cable.phone.connect(answer => {
    for (const listener of listeners) listener(answer)
  })
  const agent = { line, listeners }
  agents.set(cable, agent)
  void cable.unplugged.then(() => line.close())
  return agent
}

export const deviceFramework: Handlers<typeof serviceTables.deviceFramework> = {
  async ensureFrameworkReady({ deviceHandle }, { fire }) {
    const cable = cableOf(deviceHandle)
    await whenPhone(cable, ({ trustsComputer }) => trustsComputer)
    // On iOS the app isn't started here: the last wait lasts until something else sets
    // `agentRuns`.
    if (cable.state.current.operatingSystem === 'ios') fire('userLaunchRequired')
    else {
      await sleep(installation)
      cable.state.change({ agentRuns: true, permissions: allGranted() })
    }
    await whenPhone(cable, ({ agentRuns }) => agentRuns)
    return true
  },
  sendRequest: ({ deviceHandle, request }) => agentOn(deviceHandle).line.receive(request),
  async registerResponseHandler({ deviceHandle }, { fire, stopped }) {
    const { listeners } = agentOn(deviceHandle)
    const listener = (answer: ServiceResponseRecord) => fire('response', answer)
    listeners.add(listener)
    // Unplugging ends the call too, even if nobody stops it.
    await Promise.race([stopped(), cableOf(deviceHandle).unplugged])
    listeners.delete(listener)
  },
  removeFramework({ deviceHandle }) {
    cableOf(deviceHandle).state.change({ agentRuns: false })
  },
}
