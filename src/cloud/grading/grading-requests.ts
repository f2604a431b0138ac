import type { ApiFacade } from '#device'
import { callService } from '../call-service.ts'
import { GradingSdk } from './grading-sdk.ts'
import type { GetGradeInput } from './grading-types.ts'

/** The device's grade by its answers. Whether there is one is told by the answer's status. */
export function getGrade(api: ApiFacade, input: GetGradeInput) {
  return callService(api, GradingSdk.GetGrade, { input })
}
