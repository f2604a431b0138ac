/** Whether the text is a moment as computers write it, with its milliseconds. */
export function isIsoDateString(text: string): boolean {
  const time = new Date(text)
  return !Number.isNaN(time.getTime()) && time.toISOString() === text
}
