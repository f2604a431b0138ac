/**
 * What one run may spend, a fraction of a second on a slow phone. A call costs ten, a text or a list that it works on costs
 * its length.
 */
const allowance = 10_000_000

let left = 0

/** Configured code runs where the app runs. Code that goes on for too long ends with an error, and the app goes on. */
export function withinLimits<Result>(run: () => Result): Result {
  const outer = left
  left = allowance
  try {
    return run()
  } finally {
    left = outer
  }
}

export function spend(cost: number): void {
  left -= cost
  if (!(left >= 0)) throw new RangeError('The expression takes too long')
}

/** Pays for a value that the code works on or makes, and passes it on. A list costs what its text might: all that it holds. */
export function paid<Value>(value: Value): Value {
  const size = typeof value === 'function' ? 0 : Object(value).length
  if (size > 0) spend(size)
  if (Array.isArray(value)) for (const item of value) paid(item)
  return value
}
