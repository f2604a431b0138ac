const rounds = 25

/** Does this many pieces of some work. */
export type Work = (pieces: number) => Promise<void> | void

/**
 * How many times as long the work takes as the plain work. They take turns, and the quickest round of each counts:
 * whatever else the machine does only ever adds.
 */
export async function timesAsLong(work: Work, plainWork: Work, pieces: number): Promise<number> {
  const times: number[] = []
  const plainTimes: number[] = []
  for (let round = 0; round < rounds; round++) {
    times.push(await timeOf(work, pieces))
    plainTimes.push(await timeOf(plainWork, pieces))
  }
  return Math.min(...times) / Math.min(...plainTimes)
}

async function timeOf(work: Work, pieces: number): Promise<number> {
  await new Promise(resolve => setTimeout(resolve))
  const start = performance.now()
  await work(pieces)
  return performance.now() - start
}
