import type { Translate } from '#engine'

const parts = [
  { name: 'hour', seconds: 3600 },
  { name: 'minute', seconds: 60 },
  { name: 'second', seconds: 1 },
]

/** A time as people say it, such as "1 minute 30 seconds". */
export function convertSecondsToTimeString(seconds: number, tx: Translate): string {
  let rest = Math.floor(seconds)
  const texts = parts.flatMap(({ name, seconds: length }) => {
    const time = Math.floor(rest / length)
    rest %= length
    return time > 0 ? String(tx(`${name}_${time === 1 ? 'singular' : 'plural'}`, { time })) : []
  })
  return texts.join(' ') || String(tx('second_plural', { time: 0 }))
}
