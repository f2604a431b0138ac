const units = ['B', 'KB', 'MB', 'GB', 'TB', 'PB', 'EB', 'ZB', 'YB']

/** A size such as "117.74 MB", in the largest unit that it fills unless one is given. */
export function formatBytes(bytes: number, decimals = 2, unit?: string): string {
  if (!bytes) return '0 MB'
  const power = unit ? units.indexOf(unit) : Math.max(0, Math.floor(Math.log(bytes) / Math.log(1024)))
  return `${Number((bytes / 1024 ** power).toFixed(Math.max(0, decimals)))} ${units[power]}`
}
