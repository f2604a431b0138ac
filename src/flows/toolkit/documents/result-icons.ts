import type { IconDescriptor } from '#contracts'
import type { ResultIcon, ResultIcons } from '#contracts/diagnostics'

const resultNames: readonly ResultIcon[] = [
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
]

/** The icons that stand beside results of tests and checks. */
export function getResultIcons({
  icons = {},
}: {
  icons?: Record<string, IconDescriptor> | undefined
} = {}): ResultIcons {
  return Object.fromEntries(resultNames.map(name => [name, icons[name]]))
}
