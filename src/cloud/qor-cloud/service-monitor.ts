import { apiRoot } from '#device'
import { VantrelEmitter } from '#native'
import type { MonitoredService } from './qor-cloud-types.ts'

/** Tells again and again how the maker's services are doing, and when one changes, until it is called done. */
export async function getServiceMonitor() {
  const { apiUrl, intervalSec } = await apiRoot.api.configuration.fetchStore('statusPage').promise()
  if (!apiUrl || !intervalSec) throw new Error('serviceMonitor missing configuration')
  const monitor = new VantrelEmitter<unknown, { status: MonitoredService; statusChange: MonitoredService }>([
    { name: 'status', role: 'event' },
    { name: 'statusChange', role: 'event' },
  ])
  const known = new Map<string, string>()
  const poll = async () => {
    try {
      const response = await fetch(String(apiUrl))
      if (!response.ok) return
      const { monitors }: { monitors: MonitoredService[] } = await response.json()
      for (const service of monitors) {
        monitor.callStatus(service)
        if (known.get(service.name) === service.status) continue
        known.set(service.name, service.status)
        monitor.callStatusChange(service)
      }
    } catch (error) {
      monitor.callError(error)
    }
  }
  const timer = setInterval(poll, Number(intervalSec) * 1000)
  monitor.done(() => clearInterval(timer))
  return { monitor }
}
