/** A whole number between both. The highest is nearly as likely as those between, the lowest comes seldom. */
export function randomWhole({ min, max }: { min: number; max: number }): number {
  return Math.floor(Math.random() * (max - min) + min + 0.9)
}
