import type { ContentView } from './content-view.ts'

/** An article in slides, one for each of its sections. */
export interface SwipeContentView {
  input: ContentView['input']
  result: undefined
  events: Omit<ContentView['events'], 'action'> & { action: { id: string; type?: string | undefined } }
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    SwipeContentView: SwipeContentView
  }
}
