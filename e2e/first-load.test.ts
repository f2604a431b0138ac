import { gzipSync } from 'node:zlib'
import { expect, inject, test } from 'vitest'

test('little comes before the first page: what only journeys need loads with them', async () => {
  const read = async (path: string) => (await fetch(new URL(path, inject('address')))).text()
  const page = await read('app/index.html')
  const paths = [...page.matchAll(/(?:src|href)="\.\/([^"]+\.(?:js|css))"/g)].map(([, path]) => path)
  const files = await Promise.all(paths.map(path => read(`app/${path}`)))
  expect(files.length).toBeGreaterThan(2)
  expect(files.reduce((size, file) => size + gzipSync(file).length / 1024, 0)).toBeLessThan(172)
})
