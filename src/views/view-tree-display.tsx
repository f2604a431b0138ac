import { Component, type ReactElement, type ReactNode, useMemo, useSyncExternalStore } from 'react'
import type { DeflatedNode, ViewTransport, ViewTree } from '#engine'
import type { ViewMap } from './define-views.tsx'
import { transportState } from './transport-state.ts'
import { UnavailableView } from './unavailable-view.tsx'

/** Draws the engine's views: for each node the component of its name, bound to the node's flow. */
export function ViewTreeDisplay({ transport, views }: { transport: ViewTransport; views: ViewMap }): ReactNode {
  const { tree } = transportState(transport)
  const viewTree = useSyncExternalStore(tree.subscribe, tree.get)
  const viewTreeToElements = useMemo(() => elementMaker(transport, views), [transport, views])
  return viewTreeToElements(viewTree)
}

/** A node that did not change keeps its element, so that its view is passed over. */
function elementMaker(transport: ViewTransport, views: ViewMap): (tree: ViewTree) => ReactElement[] {
  const elements = new WeakMap<DeflatedNode, ReactElement>()

  function toElement(node: DeflatedNode): ReactElement {
    const { name, uid, input, children } = node
    const View = views[name] ?? UnavailableView
    const done = (output?: unknown) => transport.sendViewDone(uid, output)
    const event = (eventName: string, eventData?: unknown) => transport.sendViewEvent(uid, eventName, eventData)
    return (
      <ViewFence key={uid} instead={<UnavailableView done={done} />}>
        <View done={done} event={event} {...{ children: children.length > 0 ? toElements(children) : undefined }} {...input} />
      </ViewFence>
    )
  }

  function toElements(tree: ViewTree): ReactElement[] {
    return tree.map(node => {
      const element = elements.get(node) ?? toElement(node)
      elements.set(node, element)
      return element
    })
  }
  return toElements
}

/** Keeps a view that fails from taking the others with it. */
class ViewFence extends Component<{ instead: ReactNode; children: ReactNode }, { failed: boolean }> {
  override state = { failed: false }

  static getDerivedStateFromError() {
    return { failed: true }
  }

  override render() {
    return this.state.failed ? this.props.instead : this.props.children
  }
}
