import type { FlowProxy } from '#engine'
import { whenAborted } from '#shared'
import type { JourneyNotifications, JourneyToolkit, ShellEvents } from '../../journey.ts'
import type { Passage } from './run-within.ts'

type SendEvent = JourneyToolkit['event']

/** The flows that go on without their phone, by the `event` of their toolkits. */
const goingOn = new WeakSet<SendEvent>()

/**
 * Says whether a flow goes on without its phone from now on. What it runs within itself may say otherwise, but only for as long as
 * that runs.
 */
export function goOnWithoutPhone({ event }: { event: SendEvent }, isSo = true): void {
  if (isSo) goingOn.add(event)
  else goingOn.delete(event)
  event('continueOnDisconnect', isSo)
}

/** By these a flow can say that it needs its phone. */
const needs = ['continueOnDisconnect', 'toggleDeviceDisconnectionPrompt', 'resumeDeviceNotifications'] as const

/** What follows a journey can't have that start over with its phone: it would order, or offer, again what it has. */
export function passageAfter({ events, notifications }: Passage): Passage {
  return { events: events.filter(name => !needs.some(need => need === name)), notifications }
}

/** Has a flow that goes on without its phone say so again, once a child is over that may have needed the phone. */
export function goOnAfter(
  child: Pick<FlowProxy<unknown, ShellEvents, JourneyNotifications>, 'on' | 'signal'>,
  event: SendEvent,
): void {
  let hasSpoken = false
  const heed = () => {
    hasSpoken = true
  }
  for (const name of needs) child.on(name, heed)
  whenAborted(child.signal, () => {
    if (hasSpoken && goingOn.has(event)) event('continueOnDisconnect', true)
  })
}
