import type { IconDescriptor } from '../common/icon.ts'

/** Apps of the phone, for the customer to pick those that can go. */
export interface ApplicationManagementView {
  input: {
    /** Texts may hold markup. */
    strings: {
      title?: string | undefined
      description: string
      select_all: string
      selected_total_caption: string
      action_caption: string
    }
    /** In the order in which they are listed; `size` in bytes. */
    applications: { id: string; name: string; size: number }[]
    /** False while nothing can be deleted. */
    actionAvailable: boolean
    /** Without one, only Back leads out. */
    closeButtonIcon?: IconDescriptor | undefined
  }
  result: undefined
  events: {
    deleteApplications: { appIds: string[] }
    /** The customer is back from elsewhere. */
    refresh: void
  }
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    ApplicationManagement: ApplicationManagementView
  }
}
