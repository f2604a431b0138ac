import { loadCleaner } from './markup.tsx'

/** Has the cleaner come together with the code of a page that opens with markup. */
export function withCleaner<Code>(load: () => Promise<Code>): () => Promise<Code> {
  return () => {
    loadCleaner()
    return load()
  }
}
