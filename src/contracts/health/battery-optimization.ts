import type { Severity } from '#shared'
import type { ActionControl } from '../common/action-control.ts'
import type { IconDescriptor } from '../common/icon.ts'

/** What drains the battery, and the switches for it. */
export interface BatteryOptimizationView {
  input: {
    strings: { title: string; description?: string | undefined }
    categories: OptimizationCategory[]
    /** What a press has done for a whole category, for screen readers. */
    cured?: string | undefined
  }
  result: undefined
  events: {
    /** Of a list, the value is the chosen one's id; of any other control its own. */
    action: { id: string; value: string }
  }
}

/** Texts may hold markup. */
export interface OptimizationCategory {
  title: string
  description?: string | undefined
  /** How many of its entries need attention; empty for none. */
  activeComment?: string | undefined
  defaultCollapsed?: boolean | undefined
  action?: ActionControl | undefined
  entries: OptimizationEntry[]
}

export interface OptimizationEntry {
  caption: string
  description?: string | undefined
  icon?: IconDescriptor | undefined
  severity: Severity
  action?: ActionControl | undefined
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    BatteryOptimization: BatteryOptimizationView
  }
}
