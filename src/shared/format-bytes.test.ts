import { expect, test } from 'vitest'
import { formatBytes } from './format-bytes.ts'

test.each([
  [1536, undefined, '1.5 KB'],
  [1000, undefined, '1000 B'],
  [123_456_789, undefined, '117.74 MB'],
  [5 * 1024 ** 2, 'GB', '0 GB'],
  [0, 'KB', '0 MB'],
])('%d bytes in %s read %s', (bytes, unit, text) => {
  expect(formatBytes(bytes, 2, unit)).toBe(text)
})
