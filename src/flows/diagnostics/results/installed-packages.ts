import type { DiagnosticsTestDefinition } from '../diagnostics-document.ts'

/** Facts of the phone that are too long to keep, and of which a summary says enough. */
const summarizedInfoKeys: readonly string[] = ['generalInstalledPackagesList']

export function summarizeInstalledPackages({ data }: Pick<DiagnosticsTestDefinition, 'data'>, value: unknown): unknown {
  if (!summarizedInfoKeys.includes(data.key ?? '')) return value
  const packages: { isThirdParty?: boolean }[] = Array.isArray(value) ? value : []
  return { thirdPartyApps: packages.filter(({ isThirdParty }) => isThirdParty).length, numberOfApps: packages.length }
}
