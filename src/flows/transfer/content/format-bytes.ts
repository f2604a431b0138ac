const units = ['B', 'KB', 'MB', 'GB', 'TB', 'PB', 'EB', 'ZB', 'YB']
const step = 1024

/** A size as people read it, such as "1.5 KB": in the largest unit that it fills, unless one is given. */
export function formatBytes(bytes: number, decimals = 2, unit?: string): string {
  if (bytes === 0) return '0 MB'
  const largest = Math.min(Math.floor(Math.log(bytes) / Math.log(step)), units.length - 1)
  const place = unit ? units.indexOf(unit) : Math.max(largest, 0)
  return `${Number((bytes / step ** place).toFixed(Math.max(decimals, 0)))} ${units[place]}`
}
