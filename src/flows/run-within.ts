import type { FlowProcedure } from '#engine'
import type { JourneyNotifications, JourneyToolkit, ShellEvents } from './journey.ts'

/** What passes between a child flow and whoever runs the flow around it. */
export interface Passage {
  /** Events of the child that become events of the flow around it. */
  events: readonly (keyof ShellEvents)[]
  /** Notifications that the flow around the child hands down. */
  notifications: readonly (keyof JourneyNotifications)[]
}

/** Runs a child flow as a part of this one, and promises its result. */
export async function runWithin<Input, Output>(
  { flow, event, on, off }: Pick<JourneyToolkit, 'flow'> & Partial<Pick<JourneyToolkit, 'event' | 'on' | 'off'>>,
  procedure: FlowProcedure<Input, Output, ShellEvents, JourneyNotifications>,
  input: Input,
  { events, notifications }: Passage,
): Promise<Output> {
  const child = flow<unknown, Output, ShellEvents, JourneyNotifications>(
    procedure as FlowProcedure<unknown, Output, ShellEvents, JourneyNotifications>,
    input,
    undefined,
    { autoStart: false },
  )
  for (const name of events) child.on(name, data => event?.(name, data))
  const listeners = notifications.map(name => ({
    name,
    handDown: (data: JourneyNotifications[typeof name]) => child.notify(name, data),
  }))
  for (const { name, handDown } of listeners) on?.(name, handDown)
  child.start()
  try {
    return await child
  } finally {
    for (const { name, handDown } of listeners) off?.(name, handDown)
  }
}
