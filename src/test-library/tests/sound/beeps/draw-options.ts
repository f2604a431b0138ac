import { randomWhole } from '../../../widgets/index.ts'

interface Wanted {
  randomNumberRange: { min: number; max: number }
  numberOfOptions: number
}

/** Numbers to choose from, the right one among them. `first` is offered, too, unless the right one takes its place. */
export function drawOptions({ randomNumberRange, numberOfOptions }: Wanted, right: number, first?: number): number[] {
  const width = randomNumberRange.max - randomNumberRange.min
  const drawn = new Set<number>()
  while (drawn.size < width && drawn.size < numberOfOptions) {
    if (drawn.size === 0 && first !== undefined) drawn.add(first)
    drawn.add(randomWhole(randomNumberRange))
  }
  const options = [...drawn]
  if (!drawn.has(right)) options.splice(randomWhole({ min: 0, max: Math.max(width - 1, 0) }), 1, right)
  return options
}
