/** Seconds as a clock shows them: 65 is "01:05", and 6000 "100:00". */
export function clockTime(seconds: number): string {
  const parts = [Math.floor(seconds / 60), Math.floor(seconds % 60)]
  return parts.map(part => String(part).padStart(2, '0')).join(':')
}
