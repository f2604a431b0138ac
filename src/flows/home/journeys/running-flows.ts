import type { JourneyNotifications, RunningJourney } from '../../journey.ts'

/** The flows that run on the home screen, so that Home, Close, Back and the next journey can reach them. */
export interface RunningFlowManager {
  /** Keeps the flow until it ends, however it ends. */
  add(flow: RunningJourney): void
  remove(flow: RunningJourney): void
  notify<Name extends keyof JourneyNotifications>(name: Name, data: JourneyNotifications[Name]): void
  /** Cancels them all and forgets them at once: a flow that is being cancelled hears nothing more. */
  cancelAll(): void
  /** In the order in which they were added. */
  readonly runningFlows: readonly RunningJourney[]
  readonly length: number
}

export function createRunningFlowManager(): RunningFlowManager {
  let flows: RunningJourney[] = []
  const remove = (flow: RunningJourney) => {
    flows = flows.filter(running => running !== flow)
  }
  return {
    add(flow) {
      flows.push(flow)
      const forget = () => remove(flow)
      flow.then(forget, forget)
    },
    remove,
    notify(name, data) {
      for (const flow of [...flows]) flow.notify(name, data)
    },
    cancelAll() {
      for (const flow of flows.splice(0)) flow.cancel()
    },
    get runningFlows() {
      return flows
    },
    get length() {
      return flows.length
    },
  }
}
