import { SourceMap } from 'node:module'

const places = /(http:\S+?\.js):(\d+):(\d+)/g

/** Names places in the built app, such as the frames of an error, by the source that they come from. */
export async function readableFrames(text: string): Promise<string> {
  const scripts = [...new Set([...text.matchAll(places)].map(([, script = '']) => script))]
  const maps = new Map(await Promise.all(scripts.map(async script => [script, await sourceMap(script)] as const)))
  return text.replaceAll(places, (place, script, line, column) => {
    const source = maps.get(script)?.findEntry(Number(line) - 1, Number(column) - 1)
    if (!source || !('originalSource' in source)) return place
    return `${source.originalSource.replace(/^.*?\/(?=(src|node_modules)\/)/, '')}:${source.originalLine + 1}`
  })
}

async function sourceMap(script: string): Promise<SourceMap | undefined> {
  const answer = await fetch(`${script}.map`)
  return answer.ok ? new SourceMap(await answer.json()) : undefined
}
