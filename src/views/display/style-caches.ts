import createCache, { type EmotionCache } from '@emotion/cache'
import { useEffect, useState } from 'react'

/** Names the style classes of this module, apart from any other style scope on the page. */
const viewsClassNameGenerator = createCache({ key: 'main', prepend: true })

/** Where the page's styles are kept. For languages that run from right to left they are turned round. */
export function useStyleCache(dir: 'ltr' | 'rtl'): EmotionCache {
  const [turned, setTurned] = useState<EmotionCache>()
  useEffect(() => {
    if (dir === 'ltr' || turned) return
    Promise.all([import('@mui/stylis-plugin-rtl'), import('stylis')]).then(([{ default: turnRound }, { prefixer }]) =>
      setTurned(createCache({ key: 'turned', prepend: true, stylisPlugins: [prefixer, turnRound] })),
    )
  }, [dir, turned])
  return (dir === 'rtl' && turned) || viewsClassNameGenerator
}
