import type { Page } from 'playwright-core'

const rounds = 7

/** Kilobytes that stay with the page each time it does something this often. */
export async function memoryLeftBy(page: Page, work: (count: number) => Promise<void>, count: number): Promise<number> {
  const session = await page.context().newCDPSession(page)
  const usedMemory = async () => {
    // What is referred to only weakly may take another round.
    for (let round = 0; round < 3; round++) await session.send('HeapProfiler.collectGarbage')
    return (await session.send('Runtime.getHeapUsage')).usedSize / 1024
  }
  const growth: number[] = []
  for (let round = 0; round < rounds; round++) {
    const before = await usedMemory()
    await page.evaluate(work, count)
    growth.push((await usedMemory()) - before)
  }
  // What is lost is lost every time; the browser's own tables grow and shrink now and then.
  return growth.toSorted((one, other) => one - other)[Math.floor(rounds / 2)] ?? Number.NaN
}
