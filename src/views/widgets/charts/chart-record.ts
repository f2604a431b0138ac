import type { Theme } from '@mui/material'
import type { IconDescriptor } from '#contracts'

/** A chart as flows send it. */
export interface ChartRecord {
  data: ChartData
  options?: { icon?: IconDescriptor[] | undefined } | undefined
}

export interface ChartData {
  /** One for each value. */
  labels?: string[] | undefined
  datasets?: { data?: number[] | undefined; backgroundColor?: string[] | undefined }[] | undefined
}

/** The values that a chart of one row draws. */
export function valuesOf({ datasets }: ChartData): number[] {
  return (datasets?.[0]?.data ?? []).map(value => Number(value) || 0)
}

/** A colour for each value: its own, or one that differs from its neighbours'. */
export function coloursOf({ datasets }: ChartData, { palette }: Theme): (index: number) => string {
  const { primary, warning, success, error, secondary, grey } = palette
  const usual = [primary.main, warning.light, success.light, secondary.light, error.light, grey[400]]
  const own = datasets?.[0]?.backgroundColor ?? []
  return index => own[index] ?? usual[index % usual.length] ?? primary.main
}

/** What assistive technology reads in place of the drawing. */
export function describeChart(data: ChartData): string {
  const values = valuesOf(data)
  return (data.labels ?? []).map((label, index) => `${label}: ${values[index] ?? 0}`).join(', ')
}
