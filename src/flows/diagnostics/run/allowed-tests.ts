import {
  getPermissionDefinitions,
  getPermissionsStillNeeded,
  loadDomainConfiguration,
  permissionsDocument,
} from '../../toolkit/index.ts'
import type { DiagnosticsTestDefinition } from '../diagnostics-document.ts'
import type { DiagnosticsSession } from '../session.ts'

/** The tests that the phone lets the app run, as the customer has decided. */
export async function findAllowedTests(
  { device }: DiagnosticsSession,
  tests: readonly DiagnosticsTestDefinition[],
): Promise<DiagnosticsTestDefinition[]> {
  const document = await loadDomainConfiguration(permissionsDocument)
  const needed = [...new Set(tests.flatMap(({ requiredPermissions = [] }) => requiredPermissions))]
  const definitions = getPermissionDefinitions(document, needed)
  const { stillNeedsPermissions } = await getPermissionsStillNeeded(device, definitions)
  const missing = stillNeedsPermissions.filter(({ permissionsCode }) => permissionsCode).map(({ id }) => id)
  return tests.filter(({ requiredPermissions = [] }) => !requiredPermissions.some(id => missing.includes(id)))
}
