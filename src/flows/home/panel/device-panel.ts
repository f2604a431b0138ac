import { add } from 'date-fns'
import type { Sent } from '#contracts'
import type { DevicePanelOptions } from '#contracts/home'
import { BatteryHealth, type Device } from '#device'
import type { Translate } from '#engine'
import { DevicePanelStatus, formatDate, inOrder } from '#shared'
import { homeReadings as readings } from '../../health/settings/home-readings.ts'
import { translateAccessibilityOptions } from '../../toolkit/index.ts'
import { type Home, log } from '../shell/home.ts'
import type { SectionOptions } from '../shell/home-document.ts'

const { OK, Error: Alert, Warning, Unknown } = DevicePanelStatus

type Panel = Sent<DevicePanelOptions>
type Evaluation = Pick<Panel['sections'][number], 'status' | 'caption'>
type SectionType = keyof SectionOptions

/** The device panel as far as the phone itself can tell, and as it is once the cloud has answered too. */
export interface DevicePanelReading {
  soon: Promise<Panel | undefined>
  /** Asks the cloud only now. */
  complete(): Promise<Panel | undefined>
}

/** Reads the phone for the device panel. A document without sections has none. */
export function buildDevicePanelOptions({ document, toolkit, deviceInfo }: Home): DevicePanelReading {
  const {
    sections = [],
    options = {},
    actions = [],
    accessibility,
    state,
  } = document.landingPageSettings?.deviceInfoSections ?? {}
  const { tx } = toolkit
  const shown = inOrder(sections)
    .filter(
      ({ type, availableOn }) =>
        isSectionType(type) && (!availableOn || availableOn.toLowerCase() === deviceInfo.platform),
    )
    .map(({ type, title, order, visible = false }) => {
      const evaluate = async () => {
        const evaluation = await evaluateSection(type as SectionType, deviceInfo.device, options, tx)
        return { ...section, ...evaluation, visible: evaluation.status !== Unknown && visible }
      }
      const possibleCaptions = possibleAnswers[type as SectionType]?.(options)?.map(key => tx(key))
      const section = { type, order, title: tx(title), possibleCaptions }
      if (possibleCaptions) return { soon: { ...section, status: Unknown, visible }, complete: evaluate }
      const known = evaluate()
      return { soon: known, complete: () => known }
    })

  const panelOf = async (answers: (Panel['sections'][number] | Promise<Panel['sections'][number]>)[]) => ({
    sections: await Promise.all(answers),
    accessibility: translateAccessibilityOptions(accessibility, tx),
    actions: actions.map(action => ({ ...action, caption: tx(action.caption) })),
    state,
  })
  if (sections.length === 0) return { soon: Promise.resolve(undefined), complete: async () => undefined }
  return {
    soon: panelOf(shown.map(({ soon }) => soon)),
    complete: () => panelOf(shown.map(({ complete }) => complete())),
  }
}

/** What only the cloud can tell, which may take long, with all that it may say. */
const possibleAnswers: { [Type in SectionType]?: (options: Partial<SectionOptions>) => string[] | undefined } = {
  isUpToDate: ({ isUpToDate }) => isUpToDate && [isUpToDate.upToDateCaption, isUpToDate.requiresUpdateCaption],
}

/** A section that can't be read is unknown, and leaves the others as they are. */
async function evaluateSection<Type extends SectionType>(
  type: Type,
  device: Device,
  { [type]: options }: Partial<SectionOptions>,
  tx: Translate,
): Promise<Evaluation> {
  try {
    if (options) return await devicePanelSectionEvaluators[type](device, options, tx)
    log.log('the device panel has no options for %s', type)
  } catch (error) {
    log.logError(error)
  }
  return { status: Unknown, caption: '' }
}

type Evaluator<Type extends SectionType> = (
  device: Device,
  options: NonNullable<SectionOptions[Type]>,
  tx: Translate,
) => Promise<Evaluation>

/** How each section finds out its state, by section type. */
export const devicePanelSectionEvaluators: { [Type in SectionType]: Evaluator<Type> } = {
  async batteryHealth(device, { captions }, tx) {
    const health = await readings.batteryHealth.get(device)
    if (health === BatteryHealth.Good) return { status: OK, caption: tx(captions.good) }
    const isBad = health !== BatteryHealth.Cold && health !== BatteryHealth.Unknown
    return isBad ? { status: Alert, caption: tx(captions.bad) } : { status: Warning, caption: tx(captions.warning) }
  },

  async isUpToDate(device, { upToDateCaption, requiresUpdateCaption }, tx) {
    const isUpToDate = await readings.isUpToDate.get(device)
    return isUpToDate
      ? { status: OK, caption: tx(upToDateCaption) }
      : { status: Alert, caption: tx(requiresUpdateCaption) }
  },

  async powerLastRebootTime(device, { time, caption, dateFormat, overDueCaption }, tx) {
    const lastRestart = Date.now() - (await readings.powerLastRebootTime.get(device))
    const due = add(lastRestart + (time.milliseconds ?? 0), time)
    if (due <= new Date()) return { status: Alert, caption: tx(overDueCaption) }
    return { status: OK, caption: tx(caption, { date: formatDate(due, dateFormat) }) }
  },

  async storageInternalDetails(device, { caption, threshold }, tx) {
    const { free, total } = (await readings.storageInternalDetails.get(device)) ?? { free: 0, total: 0 }
    const value = Math.floor((free / total) * 100)
    if (!(value >= 0)) return { status: Unknown, caption: '' }
    return {
      status: value >= threshold ? OK : Alert,
      caption: tx(caption, await scopeOf(String(tx(caption)), { value })),
    }
  },
}

/** What fills a caption. One that computes needs expressions, which load for it alone. */
async function scopeOf(caption: string, values: object): Promise<object> {
  if (!/\$\{(?!\w+\}\$)/.test(caption)) return values
  const { createTemplateScope } = await import('#shared/expressions')
  return createTemplateScope(values)
}

function isSectionType(type: string): type is SectionType {
  return Object.hasOwn(devicePanelSectionEvaluators, type)
}
