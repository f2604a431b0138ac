import type { Sent } from '#contracts'
import type { HealthChart } from '#contracts/health'
import { type AppDataUsage, StorageKind } from '#device'
import type { Translate } from '#engine'
import type { StorageContentUsage, UsedApp } from '#native'
import { createTemplateScope } from '#shared'
import { ContentUsageKind } from '../settings/device-setting-handlers.ts'
import type { ChartConfig } from './healthcheck-document.ts'

export type ChartData = Pick<Sent<HealthChart>, 'data' | 'options'>

interface ChartContext {
  tx: Translate
  /** What captions can name. */
  scope: { filesize(bytes: number): string }
  options: ChartConfig['options']
}

/** Makes the chart of a value. Nothing where there is nothing to draw. */
type ChartBuilder = (value: unknown, context: ChartContext) => ChartData | undefined

const sum = (sizes: (number | undefined)[]) => sizes.reduce<number>((total, size = 0) => total + size, 0)

/** The charts that there are, by the reading that they draw. */
const chartBuilders: Record<string, ChartBuilder> = {
  connectivityDataAppsUsage(value) {
    const apps = (value as (AppDataUsage & { icon?: string })[]).filter(({ systemApp }) => !systemApp)
    if (sum(apps.map(({ usedBytes }) => usedBytes)) === 0) return undefined
    return {
      data: { datasets: [{ data: apps.map(({ usedBytes }) => usedBytes) }], labels: apps.map(({ label }) => label) },
      options: {
        showLegend: false,
        isStacked: false,
        icon: apps.map(({ icon }) => ({ icon: `data:image/png;base64,${icon}`, iconType: 'uri' })),
      },
    }
  },

  storageAppsUsage(value, { tx, scope }) {
    const apps = (value as UsedApp[]).filter(({ size }) => size).toSorted((one, other) => sizeOf(other) - sizeOf(one))
    const rest = { label: String(tx('others_apps_label')), size: sum(apps.slice(5).map(({ size }) => size)) }
    const shown = [...apps.slice(0, 5), rest]
    return {
      data: {
        datasets: [{ data: shown.map(sizeOf) }],
        labels: shown.map(app => `${app.label}: ${scope.filesize(sizeOf(app))}`),
      },
      options: { showLegend: true, isStacked: true },
    }
  },

  storageInternalContentUsage: contentChart(StorageKind.Internal),
  storageInternalContentUsageCustom: contentChart(StorageKind.Internal),
  storageExternalContentUsage: contentChart(StorageKind.External),
}

const sizeOf = ({ size = 0 }: { size?: number }) => size

export function buildChart(name: string, value: unknown, context: ChartContext): ChartData | undefined {
  const build = Object.hasOwn(chartBuilders, name) ? chartBuilders[name] : undefined
  return build?.(value, context)
}

/** What fills a storage: a slice for each kind of content, or for each group of them that the options name. */
function contentChart(storage: StorageKind): ChartBuilder {
  return (value, { tx, scope, options }) => {
    const usage = (value as StorageContentUsage)[storage]
    if (!usage) return undefined
    const kinds = Object.entries(usage)
      .map(([kind, content]) => ({
        name: (ContentUsageKind[Number(kind)] ?? kind).toLowerCase(),
        size: content?.size ?? 0,
      }))
      .toSorted((one, other) => other.size - one.size)
    const groups = Object.entries(options?.groupBy ?? {}).map(([name, members]) => ({
      name,
      size: sum(kinds.filter(kind => members.includes(kind.name)).map(sizeOf)),
    }))
    const slices = groups.length > 0 ? groups : kinds
    return {
      data: {
        datasets: [{ data: slices.map(sizeOf) }],
        labels: slices.map(({ name, size }) =>
          tx(`pie_chart_legend_content_type_${name}`, createTemplateScope({ ...scope, value, size })),
        ),
      },
      options: { showLegend: true, isStacked: true },
    }
  }
}
