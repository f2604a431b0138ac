import type { FlowProcedure } from '#engine'
import type { HomeDocument } from './home-document.ts'
import type { DockyraReporter } from './home-reporter.ts'
export const appUpdateFlow: FlowProcedure<{ document: HomeDocument; reporter: DockyraReporter }, void> = async () => {}
