import { type Deferred, deferred } from '#shared'
import type { LineResourceSet } from './line-resource-set.ts'
import type { LineResource, LineResourceType } from './line-resources.ts'

/** One of the things that a task could do next. */
export interface ResourceRequest {
  /** The task's own word for it. */
  type: string
  /** The lowest is tried first. */
  priority: number
  /** How long it takes, in milliseconds. */
  timeout: number
  /** It needs every resource of these types. */
  resourceTypes: LineResourceType[]
}

/** What the task may do now, and what it holds for that until it is released. */
export interface ResourceGrant {
  type: string
  lockIds: string[]
}

interface PendingReservation {
  alternatives: (ResourceRequest & Pick<ResourceGrant, 'lockIds'>)[]
  deadline: number
  grant: Deferred<ResourceGrant>
}

/** Lets the tasks on the line's cells take turns with what they share. */
export class ResourceArbitrator {
  /** What is in use, and what is free, as far as it is known. */
  readonly allocatedLockIds = new Set<string>()
  readonly nonAllocatedLockIds = new Set<string>()
  private requests: PendingReservation[] = []

  /** Starts anew with these resources, all of them free. */
  setResources(resources: LineResource[]): void {
    this.allocatedLockIds.clear()
    this.nonAllocatedLockIds.clear()
    for (const lockId of resources.flatMap(lockIdsOf)) this.nonAllocatedLockIds.add(lockId)
    this.searchForARequest()
  }

  /** Turns away whoever waits. It fails while any resource is still in use. */
  clearResources(): void {
    for (const { grant } of this.requests) grant.reject('Arbitrator wants to clear all resources')
    this.requests = []
    if (this.allocatedLockIds.size > 0) throw new Error('There are still allocated resources')
    this.nonAllocatedLockIds.clear()
  }

  /** Waits until one of the requests can be done, and be over by the deadline, a time in milliseconds. */
  reserveResourcesForNextTask(
    requests: ResourceRequest[],
    { allResources }: Pick<LineResourceSet, 'allResources'>,
    deadline: number,
  ): Promise<ResourceGrant> {
    const alternatives = requests
      .toSorted((one, other) => one.priority - other.priority)
      .map(request => {
        const needed = allResources.filter(({ type }) => request.resourceTypes.includes(type))
        return { ...request, lockIds: needed.flatMap(lockIdsOf) }
      })
    const grant = deferred<ResourceGrant>()
    this.requests.push({ alternatives, deadline, grant })
    this.searchForARequest()
    return grant.promise
  }

  /** Gives back what a grant holds, once. */
  releaseResources({ lockIds }: ResourceGrant): void {
    for (const lockId of lockIds) {
      this.allocatedLockIds.delete(lockId)
      this.nonAllocatedLockIds.add(lockId)
    }
    this.searchForARequest()
  }

  /** Grants whatever can be granted now, to whoever has waited longest. */
  searchForARequest(): void {
    const now = Date.now()
    this.requests = this.requests.filter(({ alternatives, deadline, grant }) => {
      const possible = alternatives.find(
        ({ timeout, lockIds }) =>
          deadline - timeout >= now && !lockIds.some(lockId => this.allocatedLockIds.has(lockId)),
      )
      if (!possible) return true
      const { type, lockIds } = possible
      for (const lockId of lockIds) {
        this.nonAllocatedLockIds.delete(lockId)
        this.allocatedLockIds.add(lockId)
      }
      grant.resolve({ type, lockIds })
      return false
    })
  }
}

function lockIdsOf({ palletSharingLockId }: LineResource): string[] {
  return palletSharingLockId === undefined ? [] : [palletSharingLockId]
}
