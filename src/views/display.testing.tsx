import { act, render } from '@testing-library/react'
import type { ThemeConfiguration } from '#contracts'
import { type DeflatedNode, LocalTransport } from '#engine'
import { Wrapper } from './display/wrapper.tsx'

/** What a test gives of a node: its name and, where it matters, more. */
type Node = Partial<DeflatedNode> & Pick<DeflatedNode, 'name'>

/** Draws views as the engine would have them drawn. `answers` lists what they tell their flows. */
export async function display(theme: ThemeConfiguration, ...nodes: Node[]) {
  const transport = new LocalTransport()
  const answers: [name: string, data?: unknown][] = []
  transport.onViewEvent((_, name, data) => answers.push([name, data]))
  transport.onViewDone((_, output) => answers.push(['done', output]))
  const show = (...shown: Node[]) => act(async () => transport.sendViewTree(shown.map(whole)))

  const page = render(<Wrapper transport={transport} />)
  await act(async () => transport.sendViewerParameters({ theme }))
  await show(...nodes)
  return { ...page, answers, show }
}

function whole({ name, uid = name, input = {}, children = [] }: Node): DeflatedNode {
  return { name, uid, input, children }
}
