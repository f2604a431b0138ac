/** One device: its picture, what is known of it, and cards with its settings and what it has used up. */
export interface DeviceDashboardView {
  input: {
    deviceInfo: { imageUrl: string; info: { key: string; value: string }[] }
    /** The icon is a glyph's name. */
    cards: { icon: string; title: string; items: DashboardItem[] }[]
  }
  result: undefined
  events: { sectionFieldChange: { id: string; value: string | boolean } }
}

export type DashboardItem =
  | { type: 'sectionInfoList'; items: DashboardField[] }
  | { type: 'sectionStatus'; icon: string; key: string; value: string }
  | { type: 'usagePieChart'; total: number; totalLabel: string; used: number; usedLabel: string }

export type DashboardField = { id: string; icon: string; key: string } & (
  | { type: 'text'; value: string }
  | { type: 'checkbox' | 'switch'; value: boolean }
  | { type: 'selection'; value: string; options: { label: string; value: string }[] }
)

declare module '../catalogue.ts' {
  interface ViewContracts {
    DeviceDashboard: DeviceDashboardView
  }
}
