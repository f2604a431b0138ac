import type { MachineStatus } from '#shared'

/** The screen of a machine: what it is and how it does in a drawer, beside the views that its flow placed inside. */
export interface MachineLayoutView {
  input: {
    drawerTitle?: string | undefined
    drawerBackButton?: { show: boolean; enable: boolean } | undefined
    drawerContent?:
      | { title?: string | undefined; properties?: Record<string, { label: string; value: string }> | undefined }
      | undefined
    drawerStatus?: { label?: string; status?: MachineStatus; caption?: string } | undefined
    drawerFooter?: string | undefined
  }
  result: undefined
  events: { back: object }
}

/** A window with a title and a way to close it, around the views that its flow placed inside. */
export interface WindowLayoutView {
  input: { title: string }
  result: undefined
  events: object
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    MachineLayout: MachineLayoutView
    WindowLayout: WindowLayoutView
  }
}
