import type { FlashErrorHandlingItem } from './flash-document.ts'

/** Follows what a maker's tool says, and finds what its errors mean to the clerk. */
export function createToolErrors(known: FlashErrorHandlingItem[]) {
  const seen: FlashErrorHandlingItem[] = []
  return {
    /** An error that comes with no exit code ends the work at once: its text is the answer. */
    read(line: string): string | undefined {
      const item = known.find(({ errorString }) => errorString.some(pattern => matches(pattern, line)))
      if (!item) return undefined
      if (item.exitCode.length === 0) return item.textToShow ?? ''
      seen.push(item)
      return undefined
    },
    meaningOf: (exitCode: number | undefined) =>
      seen.find(item => exitCode !== undefined && item.exitCode.includes(exitCode))?.textToShow,
  }
}

/** A pattern that can't be read matches nothing. */
function matches(pattern: string, line: string): boolean {
  try {
    return new RegExp(pattern).test(line)
  } catch {
    return false
  }
}
