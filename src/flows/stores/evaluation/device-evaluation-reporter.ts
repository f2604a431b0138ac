import type { JourneyExitCode } from '#shared'
import { defineReporter, getUtcOffsetHours, record } from '../../toolkit/index.ts'

export const evaluationContext = 'deviceEvaluationSessionGuid'

export interface GradeResult {
  internalGrade: string | undefined
  externalGrade: string | undefined
  externalGradeEligibility: string | undefined
  externalGradeResolution: string | undefined
}

export const createDeviceEvaluationReporter = defineReporter(evaluationContext, {
  journeyStart: record('journey_start', (id: string, variantId?: string) => ({
    id,
    variantId,
    utcOffset: getUtcOffsetHours(),
  })),
  evaluatedDevice: record('device_info', (deviceInfo: object) => ({ deviceInfo })),
  connectHdmi: record('connect_hdmi_instructions', (option: string) => ({ button_selected: option })),
  gradeResult: record('grade_resolution', (grade: GradeResult) => grade),
  journeySummary: record('journey_summary', (status: string, action?: string, result?: GradeResult) => ({
    status,
    action,
    result,
  })),
  journeyEnd: record('journey_end', (reason: JourneyExitCode) => ({ reason, id: evaluationContext })),
})
