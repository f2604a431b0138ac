import { type ReactNode, useState } from 'react'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { type ViewContract, type ViewToken, viewInterfaces } from '#contracts'
import { LocalTransport, Tidewell, type ViewProxy } from '#engine'
import { ViewTreeDisplay } from '../src/views/display/view-tree-display.tsx'
import { timesAsLong, type Work } from './times-as-long.ts'

const views = 1000
const changed = views / 2

interface CaptionView extends ViewContract {
  input: { caption: string; icon: { icon: string; iconType: string } }
}
const Caption = ({ caption }: CaptionView['input']) => <p>{caption}</p>
const token = viewInterfaces.Text as ViewToken<CaptionView>
const inputOf = (position: number) => ({
  caption: `Caption ${position}`,
  icon: { icon: 'battery', iconType: 'material' },
})

/** One caption changed among many open views: by its flow, against by the state of one component among as many. */
export async function captionUpdate(): Promise<number> {
  return timesAsLong(await byFlow(), byComponentState(), 200)
}

async function byFlow(): Promise<Work> {
  const transport = new LocalTransport()
  const engine = new Tidewell({ transport, views: viewInterfaces })
  const page = openPage(<ViewTreeDisplay transport={transport} views={{ Text: Caption as never }} />)
  const opened = await new Promise<ViewProxy<CaptionView>[]>(resolve => {
    void engine.start(async ({ view }) => {
      resolve(Array.from({ length: views }, (_, slot) => view(slot, token, inputOf(slot))))
      await new Promise(() => {})
    })
  })
  return changes(page, caption => opened[changed]?.update({ caption }))
}

function byComponentState(): Work {
  const owners = Array.from({ length: views }, (_, position) => <Owner key={String(position)} position={position} />)
  return changes(openPage(owners), caption => changeOwnCaption(caption))
}

let changeOwnCaption: (caption: string) => void

function Owner({ position }: { position: number }) {
  const [input, setInput] = useState(inputOf(position))
  if (position === changed) changeOwnCaption = caption => setInput({ ...input, caption })
  return <Caption {...input} />
}

function openPage(content: ReactNode): HTMLElement {
  const page = document.body.appendChild(document.createElement('main'))
  flushSync(() => createRoot(page).render(content))
  return page
}

/** Each change counts until the page shows it. */
function changes(page: HTMLElement, change: (caption: string) => void): Work {
  let number = 0
  return count => {
    for (const end = number + count; number < end; number++) {
      const caption = `Changed ${number}`
      flushSync(() => change(caption))
      if (page.children[changed]?.textContent !== caption) throw new Error(`The page does not show "${caption}"`)
    }
  }
}
