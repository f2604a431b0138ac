import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { viewInterfaces } from '#contracts'
import { type FlowToolkit, LocalTransport, Tidewell } from '#engine'
import { ViewTreeDisplay } from '../src/views/display/view-tree-display.tsx'

const Title = ({ title }: { title: string }) => <p>{title}</p>

let main: FlowToolkit | undefined

/** Opens this many views in journeys of ten. As in the app, few are removed: they give way, or end with their journey. */
export async function openAndCloseViews(count: number): Promise<void> {
  main ??= await startEngine()
  for (let journey = 0; journey < count / 10; journey++) {
    await main.flow(async ({ view, strings, tx }) => {
      strings({ english: { title: `Journey ${journey}` } })
      for (let page = 0; page < 10; page++) {
        const opened = view(page % 2, viewInterfaces.Text, { title: tx('title'), page })
        opened.on('pressed' as never, () => {})
        flushSync(() => {})
        if (page % 5 === 0) opened.remove()
      }
    })
  }
}

function startEngine(): Promise<FlowToolkit> {
  const transport = new LocalTransport()
  createRoot(document.body.appendChild(document.createElement('main'))).render(
    <ViewTreeDisplay transport={transport} views={{ Text: Title as never }} />,
  )
  const engine = new Tidewell({ transport, views: viewInterfaces })
  return new Promise(resolve => {
    void engine.start(async toolkit => {
      resolve(toolkit)
      await new Promise(() => {})
    })
  })
}
