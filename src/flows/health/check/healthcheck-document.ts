import {
  array,
  boolean,
  check,
  enum_,
  type InferOutput,
  object,
  optional,
  picklist,
  pipe,
  record,
  string,
  unknown,
} from 'valibot'
import { ActionState, documentContract } from '#shared'
import { actionTypeData } from '../../tile-actions/action-document.ts'
import { captions, configurationDomainNames, flag, iconDescriptor, text } from '../../toolkit/index.ts'
import { findSettingHandler } from '../settings/device-setting-handlers.ts'

const icon = optional(iconDescriptor)
const ids = optional(array(string()), [])
const byPlatform = optional(object({ android: ids, ios: ids }))

/** The name of a reading or a setting. */
const setting = pipe(
  string(),
  check(name => findSettingHandler(name) !== undefined, 'there is no such setting'),
)

/** From the gravest to the mildest. */
export const severityNames = ['Blocker', 'Critical', 'Major', 'Minor'] as const
const severityName = picklist(severityNames)

/** A reading as a gauge or a line shows it. Conditions and the value's caption see `value`. */
const shownValue = object({
  /** The setting's name where it has none of its own. */
  id: text,
  type: setting,
  data: optional(unknown()),
  icon,
  caption: text,
  value: text,
  displayCondition: text,
  /** Leaves the reading alone. */
  ignoreCondition: text,
  /** Leaves it out for what it says. */
  hideCondition: text,
  statusConditions: optional(record(severityName, string()), {}),
  requiredPermissions: byPlatform,
})
export type ShownValueConfig = InferOutput<typeof shownValue>

const chart = object({
  id: text,
  type: setting,
  data: optional(unknown()),
  /** Kinds of content that share a slice, by the slice's name. */
  options: optional(object({ groupBy: optional(record(string(), array(string()))) })),
})
export type ChartConfig = InferOutput<typeof chart>

const section = object({
  type: picklist(['Details', 'Gauges', 'LineChart', 'BarChart', 'PieChart']),
  handlers: optional(array(shownValue), []),
  handler: optional(chart),
})
export type SectionConfig = InferOutput<typeof section>

const panel = object({ name: text, displayCondition: text, sections: array(section) })
export type PanelConfig = InferOutput<typeof panel>

const category = object({
  id: string(),
  icon,
  /** Both may name what the category's charts show, such as `${batteryLevel}$`. */
  title: text,
  description: text,
  panels: array(panel),
  actionButton: optional(
    object({
      flowName: string(),
      flowInput: optional(record(string(), unknown())),
      displayCondition: text,
      caption: text,
    }),
  ),
})
export type CategoryConfig = InferOutput<typeof category>

const recommendation = object({
  id: text,
  icon,
  categoryId: text,
  /** It stays when the customer has followed it. */
  disableHiding: flag,
  handler: object({
    type: setting,
    data: optional(unknown()),
    displayCondition: text,
    actionButton: optional(
      object({
        id: text,
        state: optional(enum_(ActionState)),
        caption: text,
        icon,
        typeData: optional(actionTypeData),
      }),
    ),
  }),
  /** The gravest whose condition holds for the value is shown. */
  recommend: record(
    severityName,
    object({
      condition: string(),
      title: text,
      body: text,
      /** What cures it. Texts in the data are expressions over the value. */
      setHandler: optional(
        object({
          type: setting,
          data: optional(record(string(), unknown()), {}),
          buttonCaption: text,
          requiredPermissions: byPlatform,
        }),
      ),
    }),
  ),
})
export type RecommendationConfig = InferOutput<typeof recommendation>

const control = object({
  icon,
  offIcon: icon,
  /** What it switches, for those who can't see the icon. */
  caption: text,
  handler: object({
    type: setting,
    displayCondition: text,
    isOnCondition: string(),
    setData: optional(record(string(), unknown()), {}),
  }),
})
export type ControlConfig = InferOutput<typeof control>

const pageButton = optional(object({ show: flag, icon, caption: text }))

export const healthcheckDocument = documentContract(
  configurationDomainNames.healthcheck,
  object({
    strings: captions,
    icons: optional(record(string(), iconDescriptor), {}),
    print: pageButton,
    share: pageButton,
    settings: optional(object({ handlersToSkip: ids }), { handlersToSkip: [] }),
    variants: optional(
      array(
        object({
          id: string(),
          title: text,
          journeyOverrides: optional(
            object({ enablePermissions: optional(boolean(), true), includeRecommendationIds: ids }),
            { enablePermissions: true, includeRecommendationIds: [] },
          ),
        }),
      ),
      [],
    ),
    categories: array(category),
    /** The way on where the journey gives none. */
    closeButton: optional(object({ id: text, caption: text })),
    chartPalette: optional(array(string()), []),
    controlPanel: optional(array(control), []),
    recommendations: optional(array(recommendation), []),
    requiredPermissions: ids,
  }),
)
export type HealthcheckDocument = InferOutput<typeof healthcheckDocument.schema>
