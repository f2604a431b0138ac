import type { IconDescriptor } from '#contracts'

const resultNames = [
  'success',
  'fail',
  'notPerformed',
  'drillDown',
  'skipped',
  'na',
  'aborted',
  'notSupported',
  'time',
  'info',
] as const

/** The icons that stand beside results of tests and checks. */
export type ResultIcons = { [Name in (typeof resultNames)[number]]?: Partial<IconDescriptor> | undefined }

export function getResultIcons(configuration?: { icons?: Record<string, IconDescriptor> | undefined }): ResultIcons {
  const icons = configuration?.icons
  if (!icons) return {}
  return { ...Object.fromEntries(resultNames.map(name => [name, icons[name]])), fail: icons.fail ?? {} }
}
