import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { MessageAssembler, splitIntoParts } from '../../native/relay/relay-message-parts.ts'
import { LegacyProcessHost } from './legacy-process-host.tsx'

/** The remote host's end of the room. */
class Room {
  /**
   * The code under test opens its socket itself, so this is how a test gets hold of it.
   */
  static last: Room | undefined
  readonly heard: { type: string; data?: object }[] = []
  private readonly parts = new MessageAssembler()
  onopen?: (event: object) => void
  onmessage?: (event: { data: string }) => void
  /**
   * The standard's value for an open socket.
   */
  readyState = 1

  constructor() {
    Room.last = this
    // Waits until the constructor's caller has gone on, so that it can set `onopen` first.
    queueMicrotask(() => this.onopen?.({}))
  }

  /**
   * A message may come in several parts; it is noted only when the assembler gives back the whole
   * text.
   */
  send(part: string) {
    const message = this.parts.add(part)
    if (message) this.heard.push(JSON.parse(message))
  }

  say(message: object) {
    for (const data of splitIntoParts(JSON.stringify(message), 100_000)) this.onmessage?.({ data })
  }

  close() {}
}

const strings = { back_button_caption: 'Back', loading_message: 'Starting', done_loading_message: 'Started' }
/**
 * With `showBackButton` off, the only button called Back is the one that comes with the timeout.
 */
const host = {
  processUrl: 'https://kintavo.example/process',
  hidden: false,
  showBackButton: false,
  strings: { ...strings, remote_host_timeout: 'It takes too long' },
  remoteHost: { relayServiceUrl: 'https://relay.example', token: 'key', roomId: 'room' },
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('WebSocket', Room)
  // This observer never calls back, so the frame counts as seen and no pause is sent while it is
  // mounted.
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      observe() {}
      disconnect() {}
    },
  )
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const open = async () => {
  const answers = { done: vi.fn(), event: vi.fn() }
  const view = render(<LegacyProcessHost {...host} {...answers} />)
  await act(() => vi.advanceTimersByTimeAsync(2500))
  return { ...answers, ...view, room: Room.last as Room }
}
const types = (room: Room) => room.heard.map(({ type }) => type)

test('a process on another machine shows the page that it sends, until it closes', async () => {
  const { room, event, done, container } = await open()
  expect(event.mock.calls).toEqual([['agentPairing', { type: 'start', roomId: 'room' }]])
  await act(async () => room.say({ type: 'display-client-html', data: '<p>Screen</p>' }))
  // Lets the running pause end, after which the loop sees the page and asks for the last status.
  await act(() => vi.advanceTimersByTimeAsync(1000))
  const frame = container.querySelector('iframe') as HTMLIFrameElement
  expect(frame.getAttribute('sandbox')).toBe('allow-scripts')
  const post = vi.spyOn(frame.contentWindow as Window, 'postMessage')
  const tell = (data: object, source = frame.contentWindow) =>
    window.dispatchEvent(new MessageEvent('message', { data, source }))
  tell({ ready: true })
  expect(post).toHaveBeenCalledWith({ html: '<p>Screen</p>' }, '*')
  tell({ eventName: 'tapped', eventData: 1 })
  // Comes from the window itself and not from the frame, so it must be dropped and `tapped` stays
  // the last event.
  tell({ eventName: 'forged' }, window)
  expect(event.mock.calls.at(-1)).toEqual(['tapped', 1])
  // Compared as sets, because the page may be asked for more than once before it comes.
  expect(new Set(types(room))).toEqual(new Set(['get-display-client', 'resume-screen-events', 'get-last-status']))

  await act(async () => room.say({ type: 'close' }))
  expect(done.mock.calls).toEqual([[{ report: null }]])
})

test('a process that sends no page in a minute can be left', async () => {
  const { room, event, done } = await open()
  await act(() => vi.advanceTimersByTimeAsync(60_000))
  screen.getByText('It takes too long')
  // One request a second for a minute, and none after the timeout.
  expect(types(room).filter(type => type === 'get-display-client')).toHaveLength(60)
  expect(event.mock.calls.at(-1)).toEqual(['agentPairing', { type: 'timeout', roomId: 'room' }])
  fireEvent.click(screen.getByRole('button', { name: 'Back' }))
  // Leaving after a timeout reports an empty object, whereas a close by the remote host reports
  // null.
  expect(done.mock.calls).toEqual([[{ report: {} }]])
})
