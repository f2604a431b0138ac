import { type DebugLog, debugLog, within } from '#shared'
import { type OpenHiddenPage, openHiddenPage } from './hidden-page.ts'
import {
  type CarrierRestrictionOption,
  handsOn,
  type PageParts,
  pageProcedures,
  usualParts,
} from './page-procedures.ts'
import { CarrierRestrictionSymbol } from './restriction-marks.ts'

export interface CarrierRestrictionConfig {
  /** The sites to ask, by name. */
  brandList?: Record<string, { carrierOption?: string; url?: string; parts?: Partial<PageParts> }>
  /** For all of it, in milliseconds. */
  timeout?: number
  /** What the first finding means, where that is not a restriction. */
  isRestrictedMapping?: Record<string, boolean>
}

/** The longest that the sites may take, in milliseconds. */
const longestSearch = 40_000

/** Asks the public pages of carriers whether a phone's use is restricted. */
export class CarrierRestrictionChecker {
  private readonly removals = new Set<() => void>()

  constructor(
    private readonly configuration: CarrierRestrictionConfig,
    private readonly open: OpenHiddenPage = openHiddenPage,
    private readonly log: DebugLog = debugLog('qor:apps:validation:imei'),
  ) {}

  /** The sites that found something, each followed by what that was. */
  async validate(imei: string): Promise<string[]> {
    const findings: string[] = []
    const searches = Object.entries(this.configuration.brandList ?? {}).map(
      async ([brand, { carrierOption = '', url, parts }]) => {
        const option = carrierOption.toLowerCase()
        this.log(`carrier: ${brand}, option: ${option}, url: ${url}`)
        if (!option || !url) return
        for (const finding of await this.search(imei, option, url, { ...usualParts, ...parts })) {
          findings.push(brand, finding)
        }
      },
    )
    try {
      if (await within(longestSearch, Promise.all(searches))) this.log('Finish Promise all')
    } catch (error) {
      this.log(`One or more promises failed: ${error}`)
    }
    // Sites that are still at work add nothing to this answer.
    const found = findings.length > 0 ? [...findings] : [CarrierRestrictionSymbol.NoRestrictionFound, '-']
    for (const remove of this.removals) remove()
    this.log(JSON.stringify(found))
    return found
  }

  private search(imei: string, option: string, url: string, parts: PageParts): Promise<string[]> {
    const page = this.open(url, option)
    this.removals.add(page.remove)
    return new Promise((resolve, reject) => {
      const conclude = (findings: string[]) => {
        page.remove()
        this.removals.delete(page.remove)
        resolve(findings)
      }
      page.onLoaded(async () => {
        this.log(`option: ${option}`)
        if (!Object.hasOwn(pageProcedures, option)) return conclude([])
        try {
          const findings = await pageProcedures[option as CarrierRestrictionOption](handsOn(page), imei, parts)
          if (findings) conclude(findings)
        } catch (error) {
          reject(error)
        }
      })
    })
  }
}
