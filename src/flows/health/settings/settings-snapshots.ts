import type { Sent } from '#contracts'
import type { HealthCategory } from '#contracts/health'
import type { Device } from '#device'
import { ChartType, Severity, TimelineChartType, TimelineSeverityLevel } from '#shared'
import { readOr } from '../../toolkit/index.ts'
import { type deviceSettingHandlers, findSettingHandler } from './device-setting-handlers.ts'

// How the settings stand, for the records. No reading can hold one up or spoil it.

/** How long the phone may take over each reading, in milliseconds. */
const patience = 700

export function toOnOffText(value: unknown): 'on' | 'off' | 'unknown' {
  return value === true ? 'on' : value === false ? 'off' : 'unknown'
}

function read(device: Device, name: string): Promise<unknown> {
  return readOr(undefined, async () => findSettingHandler(name)?.get(device, null), patience)
}

/** What the battery depends on, and what has just been changed of it. */
export async function getBatteryOptimizationSnapshot(device: Device, update: string) {
  const [saving, autoBrightness, liveWallpaper, timeout, bluetooth, location, touchFeedback] = await Promise.all(
    (
      [
        'batterySavingMode',
        'autoBrightness',
        'liveWallpaper',
        'displayScreenOffTimeout',
        'connectivityBluetooth',
        'locationBasedService',
        'touchFeedback',
      ] satisfies (keyof typeof deviceSettingHandlers)[]
    ).map(name => read(device, name)),
  )
  return {
    batterySavingMode: { state: toOnOffText(saving) },
    screenSettings: {
      autoBrightness: toOnOffText(autoBrightness),
      liveWallpaper: toOnOffText(liveWallpaper),
      screenTimeout: timeout || 'unknown',
    },
    services: {
      bluetooth: toOnOffText(bluetooth),
      locationBasedServices: toOnOffText(location),
      touchFeedback: toOnOffText(touchFeedback),
    },
    update,
  }
}

/** The switches that a health check records. */
export enum ControlPanelSettingKey {
  ConnectivityBluetooth = 'connectivityBluetooth',
  AirplaneMode = 'airplaneMode',
  LocationBasedService = 'locationBasedService',
  ConnectivityWifi = 'connectivityWifi',
  ConnectivityHotSpot = 'connectivityHotSpot',
  ConnectivityNfcState = 'connectivityNfcState',
}

interface SnapshotItem {
  value: unknown
  rawValue: unknown
  severity: TimelineSeverityLevel
  originalUI?: object
}

interface HealthcheckState {
  categories: readonly Sent<HealthCategory>[]
  device: Device
  configuration: { settings?: { handlersToSkip?: string[] | undefined } | undefined }
}

/** All that a health check shows, and how the switches stand. */
export async function getHealthcheckSettingsSnapshot({ categories, device, configuration }: HealthcheckState) {
  const skipped = configuration.settings?.handlersToSkip ?? []
  const [bluetooth, airplaneMode, location, wiFi, hotSpot, nfc] = await Promise.all(
    Object.values(ControlPanelSettingKey).map(async key =>
      toOnOffText(skipped.includes(key) ? undefined : await read(device, key)),
    ),
  )
  return {
    controlPanel: { bluetooth, airplaneMode, location, wiFi, hotSpot, nfc, mobileData: toOnOffText(undefined) },
    categories: Object.fromEntries(
      categories.map(category => [category.id ?? String(category.title).toLowerCase(), snapshotOf(category)]),
    ),
  }
}

/** The items of a category by their ids, those that share one as a list. */
function snapshotOf({ panels }: Sent<HealthCategory>): Record<string, SnapshotItem | SnapshotItem[]> {
  const items = panels.flatMap(({ valueList = [], charts = [] }) => [
    ...valueList.map(({ id, value, rawValue, severity }) => ({
      id,
      item: { value: String(value), rawValue, severity: severityLevel(severity) },
    })),
    ...charts.map(({ id, type, data, options, overallValue, rawValue }) => ({
      id,
      item: {
        value: overallValue && String(overallValue),
        rawValue,
        severity: severityLevel(options.severity),
        originalUI: {
          chart: {
            type: timelineChartTypes[type] ?? TimelineChartType.Gauge,
            dataSetsStringified: JSON.stringify(data.datasets ?? []),
            labels: data.labels?.map(String),
            optionsStringified: JSON.stringify(options),
          },
        },
      },
    })),
  ])
  const byId: Record<string, SnapshotItem | SnapshotItem[]> = {}
  for (const { id: name, item } of items) {
    const id = String(name)
    const known = Object.hasOwn(byId, id) ? byId[id] : undefined
    byId[id] = known ? [known, item].flat() : item
  }
  return byId
}

const timelineChartTypes: Partial<Record<ChartType, TimelineChartType>> = {
  [ChartType.Gauge]: TimelineChartType.Gauge,
  [ChartType.Pie]: TimelineChartType.Pie,
  [ChartType.Bar]: TimelineChartType.Bar,
  [ChartType.Line]: TimelineChartType.Line,
  [ChartType.Doughnut]: TimelineChartType.Doughnut,
}

/** Records write as a word what views get as a number. */
export function severityLevel(severity: Severity = Severity.Minor): TimelineSeverityLevel {
  return TimelineSeverityLevel[Severity[severity] as keyof typeof TimelineSeverityLevel]
}
