import { isRecord } from '#shared'
import { clientOf } from '../service-client.ts'
import { type VhiRuleText, vhi } from '../services/vhi.ts'

const { getRules, registerGlobalDeviceNotification } = vhi.requests

/** A rule whose `rule` is matched with the identifiers of a device. */
export type VhiRule = Omit<VhiRuleText, 'rule'> & { rule: RegExp }

export interface VhiRules {
  blacklist?: VhiRule[]
  whitelist?: VhiRule[]
}

export class VhiClient extends clientOf({ ...vhi, requests: {} }) {
  getRules(domain: string) {
    return this.send(getRules.answers<VhiRules>(), domain).middlewareDone((next, rules) => next(compileVhiRules(rules)))
  }

  /** Asks what becomes of each USB device that is plugged in. Its descriptors arrive as bytes. */
  registerGlobalDeviceNotification() {
    return this.send(registerGlobalDeviceNotification).middlewareGetReaction((next, question) => {
      const { descriptorBuffer } = question
      next(
        isSerializedBuffer(descriptorBuffer)
          ? { ...question, descriptorBuffer: Uint8Array.from(descriptorBuffer.data) }
          : question,
      )
    })
  }
}

/** Rules as they are written, or compiled before. */
export interface VhiRulesText {
  blacklist?: (VhiRuleText | VhiRule)[]
  whitelist?: (VhiRuleText | VhiRule)[]
}

export function compileVhiRules({ blacklist, whitelist }: VhiRulesText): VhiRules {
  return {
    ...(blacklist && { blacklist: blacklist.map(compiled) }),
    ...(whitelist && { whitelist: whitelist.map(compiled) }),
  }
}

const compiled = (entry: { rule: string | RegExp }) => ({ ...entry, rule: new RegExp(entry.rule, 'i') })

function isSerializedBuffer(value: unknown): value is { type: 'Buffer'; data: number[] } {
  return isRecord(value) && value.type === 'Buffer' && Array.isArray(value.data)
}
