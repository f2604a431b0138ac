import { array, boolean, check, type InferOutput, object, optional, picklist, pipe, string, union } from 'valibot'
import { documentContract } from '#shared'
import { captions, configurationDomainNames, iconDescriptor, text } from '../../toolkit/index.ts'
import { findSettingHandler } from '../settings/device-setting-handlers.ts'

const action = object({
  handlerData: object({
    type: pipe(
      string(),
      check(name => findSettingHandler(name) !== undefined, 'there is no such setting'),
    ),
    data: optional(object({})),
  }),
  strings: optional(object({ caption: text, description: text }), {}),
  /** What a list offers. */
  values: optional(array(object({ id: string(), caption: string() }))),
})

const item = { title: text, caption: text, description: text }
const entry = object({ ...item, action })
const category = object({ ...item, defaultCollapsed: optional(boolean()), action, entries: optional(array(entry), []) })

/** Lists the apps that are running. */
const runningApps = object({
  ...item,
  type: picklist(['appManagement']),
  defaultCollapsed: optional(boolean()),
  action: optional(object({ strings: optional(object({ caption: text, description: text })) })),
})

export const batteryOptimizationDocument = documentContract(
  configurationDomainNames.batteryOptimization,
  object({
    strings: captions,
    /** How a setting is marked that is as it should be, and one that drains the battery. */
    icons: object({ good: iconDescriptor, bad: iconDescriptor }),
    requiredPermissions: optional(array(string()), []),
    categories: array(union([runningApps, category])),
  }),
)

export type BatteryOptimizationDocument = InferOutput<typeof batteryOptimizationDocument.schema>
export type CategoryConfig = InferOutput<typeof category>
export type RunningAppsConfig = InferOutput<typeof runningApps>
export type SettingConfig = InferOutput<typeof entry>
