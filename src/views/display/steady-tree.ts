import type { RetailDockyraInput } from '#contracts/stores'
import type { DeflatedNode, ViewTree } from '#engine'
import type { ViewMap } from './define-views.tsx'
import type { Store } from './transport-state.ts'

/** How long a page stays for the next one, in milliseconds, before the customer sees that it takes a while. */
const patience = 400

/** What says nothing by itself: it stands for a page to come, or holds the pages of journeys. */
const vacantViews = ['Preloader', 'MobileDockyra']

/**
 * The tree to draw: the engine's latest, except that a page which its flow has taken away stays until another page or a
 * question is there, with its code. `onPage` hears whether the page on top is there.
 */
export function steadyTree(
  latest: Store<ViewTree>,
  views: ViewMap,
  onPage: (isThere: boolean) => void,
): Store<ViewTree> {
  let drawn = latest.get()
  return {
    get: () => drawn,
    subscribe(onDraw) {
      let timer: ReturnType<typeof setTimeout> | undefined
      const draw = () => {
        clearTimeout(timer)
        timer = undefined
        drawn = latest.get()
        onDraw()
      }
      const follow = () => {
        const next = topView(latest.get())
        const code = next && views[next.name]?.fetch?.()
        code?.then(follow, draw)
        const isPage = next !== undefined && !code && !vacantViews.includes(next.name)
        const last = topView(drawn)
        if (isPage || !last || vacantViews.includes(last.name)) draw()
        else timer ??= setTimeout(draw, patience)
        onPage(isPage)
      }
      const stop = latest.subscribe(follow)
      follow()
      return () => {
        stop()
        clearTimeout(timer)
      }
    },
  }
}

/** The view that lies on top of all others. */
function topView(tree: ViewTree): DeflatedNode | undefined {
  const last = tree.at(-1)
  return last && (topView(childrenInSight(last)) ?? last)
}

/** A store's home screen shows the journey of one tab. While that has none, it is a page itself. */
function childrenInSight({ name, input, children }: DeflatedNode): ViewTree {
  if (name !== 'RetailDockyra') return children
  const { tabs = [], focusedTabId } = input as Partial<RetailDockyraInput>
  const [, ...frames] = children
  return frames[tabs.findIndex(({ id }) => id === focusedTabId)]?.children ?? []
}

export function isInTree(tree: ViewTree, uid: string): boolean {
  return tree.some(node => node.uid === uid || isInTree(node.children, uid))
}
