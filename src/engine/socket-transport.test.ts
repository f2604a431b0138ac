import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { io } from 'socket.io-client'
import { expect, test, vi } from 'vitest'
import { type ViewContract, type ViewToken, viewInterfaces } from '#contracts'
import { SocketTransport, Tidewell, type ViewTree } from './index.ts'

interface NoteView extends ViewContract {
  input: { text: string }
  result: string
  events: { pressed: number }
}

async function freePort(): Promise<number> {
  const server = createServer()
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
  const { port } = server.address() as AddressInfo
  await new Promise(resolve => server.close(resolve))
  return port
}

test('a display in another process catches up once it reaches the engine, and answers it', async () => {
  const port = await freePort()
  const display = new SocketTransport({ port })
  let shown: ViewTree = []
  const parameters = vi.fn()
  display.onViewTree(tree => {
    shown = tree
  })
  display.onViewerParameters(parameters)
  await display.initializeAsDisplay()

  const viewerParameters = { theme: { qorViewsFlavor: 'mirellite' } }
  const transport = new SocketTransport({ port })
  const engine = new Tidewell({ transport, views: viewInterfaces, viewerParameters })
  const pressed = vi.fn()
  const result = engine.start(async ({ view }) => {
    const note = view(0, viewInterfaces.Text as ViewToken<NoteView>, { text: 'Hello' })
    note.on('pressed', pressed)
    return await note
  })
  await vi.waitFor(() => expect(shown).toMatchObject([{ name: 'Text', input: { text: 'Hello' } }]), 10_000)
  expect(parameters).toHaveBeenCalledWith(viewerParameters)

  const uid = shown[0]?.uid ?? ''
  display.sendViewEvent(uid, 'pressed', 3)
  display.sendViewDone(uid, 'yes')
  expect(await result).toBe('yes')
  expect(pressed).toHaveBeenCalledWith(3)
  await vi.waitFor(() => expect(shown).toEqual([]))

  const foreign = io(`http://127.0.0.1:${port}`, {
    reconnection: false,
    extraHeaders: { origin: 'https://evil.example' },
  })
  await new Promise<Error>(resolve => foreign.on('connect_error', resolve))
  expect(foreign.connected).toBe(false)
})
