import type { Sent } from '#contracts'
import type { HealthChart, HealthPanel, HealthValue } from '#contracts/health'
import type { Device } from '#device'
import { ChartType, conditionHolds, createTemplateScope, Severity } from '#shared'
import { readHealthSetting } from '../settings/read-health-setting.ts'
import { buildChart } from './chart-builders.ts'
import { type HealthCheck, healthcheckExpressionScope } from './healthcheck.ts'
import {
  type ChartConfig,
  type PanelConfig,
  type SectionConfig,
  type ShownValueConfig,
  severityNames,
} from './healthcheck-document.ts'

type Value = Sent<HealthValue>
type Chart = Sent<HealthChart>

/** Reads all that a panel shows. What can't be read is left out and takes nothing else along. */
export async function buildHealthcheckPanel(
  check: HealthCheck,
  device: Device,
  { name, sections }: PanelConfig,
  id: string,
): Promise<Sent<HealthPanel>> {
  const details = sections.filter(({ type }) => type === 'Details')
  const [values, charts] = await Promise.all([
    Promise.all(details.flatMap(({ handlers }) => handlers.map(handler => readValue(check, device, handler)))),
    Promise.all(sections.map(section => readCharts(check, device, section))),
  ])
  return {
    id,
    name: name ? check.toolkit.tx(name) : '',
    valueList: details.length > 0 ? values.filter(value => value !== undefined) : undefined,
    charts: charts.flat().filter(chart => chart !== undefined),
  }
}

const chartTypes = { BarChart: ChartType.Bar, LineChart: ChartType.Line, PieChart: ChartType.Pie }

async function readCharts(
  check: HealthCheck,
  device: Device,
  { type, handler, handlers }: SectionConfig,
): Promise<(Chart | undefined)[]> {
  if (type === 'Details') return []
  if (type === 'Gauges') return Promise.all(handlers.map(gauge => readGauge(check, device, gauge)))
  return handler ? [await readChart(check, device, handler, chartTypes[type])] : []
}

async function readGauge(check: HealthCheck, device: Device, handler: ShownValueConfig): Promise<Chart | undefined> {
  const shown = await readValue(check, device, handler)
  if (!shown) return undefined
  const { id, label, value, rawValue, severity, icon } = shown
  const options = { severity, icon: icon && [icon] }
  return { id, type: ChartType.Gauge, label, overallValue: value, rawValue, data: {}, options }
}

async function readChart(
  check: HealthCheck,
  device: Device,
  { id, type: name, data, options }: ChartConfig,
  type: ChartType,
): Promise<Chart | undefined> {
  const value = await readHealthSetting(device, name, data)
  if (value === undefined) return undefined
  const { tx } = check.toolkit
  const chart = buildChart(name, value, { tx, options, scope: healthcheckExpressionScope(check) })
  const [values] = chart?.data.datasets ?? []
  if (!chart || !values || values.data.every(size => size <= 0)) return undefined
  const { chartPalette } = check.document
  const hasColours = type === ChartType.Pie && chartPalette.length > 0
  const datasets = hasColours ? [{ ...values, backgroundColor: chartPalette }] : chart.data.datasets
  return { ...chart, data: { ...chart.data, datasets }, id: id ?? name, type, rawValue: value }
}

async function readValue(check: HealthCheck, device: Device, handler: ShownValueConfig): Promise<Value | undefined> {
  const { id, type, icon, caption, value: text = '${value}$', ignoreCondition, hideCondition } = handler
  const { tx } = check.toolkit
  const scope = healthcheckExpressionScope(check)
  if (ignoreCondition && conditionHolds(ignoreCondition, scope)) return undefined
  const value = await readHealthSetting(device, type, handler.data)
  if (value === undefined || (hideCondition && conditionHolds(hideCondition, { ...scope, value }))) return undefined
  const severity = severityNames.find(name => {
    const condition = handler.statusConditions[name]
    return condition !== undefined && conditionHolds(condition, { ...scope, value })
  })
  return {
    id: id ?? type,
    label: caption && tx(caption),
    value: tx(text, createTemplateScope({ ...scope, value })),
    rawValue: value,
    severity: Severity[severity ?? 'Minor'],
    icon,
  }
}
