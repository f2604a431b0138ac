import { TimelineSeverityLevel } from '#shared'
import { LegacyTransactionRecord } from './legacy-transaction-record.ts'
import { findSub, type LegacyTransactionReport, LegacyTransactionType as Type } from './legacy-transaction-report.ts'

const { Critical, Minor } = TimelineSeverityLevel
const results: Partial<Record<string, string>> = { Pass: 'Pass', Fail: 'Fail', Cancelled: 'NotSupported' }

/** Tests that a legacy process has run on a phone, for a repair or a trade-in. */
export class LegacyDiagnosticsRecord extends LegacyTransactionRecord {
  constructor(root: LegacyTransactionReport) {
    super(root)
    this.deviceInfo = deviceOf(root)
  }

  static fromLog({ report }: { report?: LegacyTransactionReport | null }): LegacyDiagnosticsRecord {
    if (!report) throw new Error('There is no report')
    return new LegacyDiagnosticsRecord(report)
  }

  toTimelineLog(channel = '') {
    const tests = testsOf(this.root)
    return {
      __typename: 'SessionDiagnostics',
      sessionInfo: { ...this.sessionInfo(channel, this.root), variant: this.variant },
      deviceInfo: plainPhone(this),
      testResults: testResults(this.root),
      diagnosticsCategories: [...new Set(tests.map(({ category }) => category))].map(id => {
        const hasFault = tests.some(({ category, status = '' }) => {
          return category === id && ['Fail', 'Cancelled'].includes(status)
        })
        return { id, severityLevel: hasFault ? Critical : Minor, __typename: 'Category' }
      }),
      grading: this.grading,
      suggestions: [],
    }
  }

  private get variant(): string | undefined {
    if (this.root.transaction_type === Type.Returns) return 'returns'
    return this.root.transaction_type === Type.TradeIn ? 'trade-in' : undefined
  }

  private get grading(): string | null {
    const { return_fault, manual_return_fault, deviceCondition } = this.processInfo ?? {}
    const type = this.root.transaction_type
    if (type === Type.Returns || type === Type.ManualReturns) {
      const fault = return_fault || manual_return_fault
      return fault?.replace('Faulty', 'FLT').replace('Fault', 'FLT') ?? null
    }
    if (type !== Type.TradeIn || !deviceCondition) return null
    return deviceCondition.replace('NON-WORKING', 'NW').replace('WORKING', 'W')
  }
}

export function deviceOf(node: LegacyTransactionReport | undefined) {
  const device = findSub(node, Type.DeviceInfo)
  if (!device) throw new Error('The report tells of no phone')
  return device.device_info
}

function testsOf(node: LegacyTransactionReport | undefined) {
  const diagnostics = findSub(findSub(node, Type.DiagnosticsProcess), Type.Diagnostics)
  return diagnostics?.transaction_specific_info?.process_info?.tests ?? []
}

export function testResults(node: LegacyTransactionReport | undefined) {
  return testsOf(node).map(({ category, status = '', __id, name }) => ({
    categoryId: category,
    finalResult: results[status],
    testId: __id,
    testReportingName: name,
    __typename: 'TestResult',
  }))
}

export function plainPhone({ deviceInfo }: LegacyTransactionRecord, capacityGB = 0) {
  const { make, model, os, sw_version, meid_or_imei } = deviceInfo ?? {}
  return {
    type: 'MobileDevice',
    attributes: {
      __typename: 'MobileDeviceAttributes',
      make,
      model,
      os: LegacyTransactionRecord.mapOs(os),
      osVersion: sw_version,
      standardIdentifiers: { imei: meid_or_imei },
      capacityGB,
      nickname: model,
    },
  }
}
