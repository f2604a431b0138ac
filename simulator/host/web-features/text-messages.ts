import type { WebFeature } from '../web-feature.ts'

/** Text messages that the cloud sends reach the phone, where they stay until they are put away. */
export const install: WebFeature = (page, { state }) => {
  const { fetch } = page
  page.fetch = async (resource, options) => {
    const answer = await fetch(resource, options)
    if (new URL(answer.url || page.location.href).pathname.endsWith('/cloud/messaging')) {
      receive(options?.headers ?? {}).catch(console.error)
    }
    return answer
  }

  async function receive(headers: HeadersInit): Promise<void> {
    const answer = await fetch('/cloud/textMessages', { headers })
    const messages: string[] = await answer.json()
    const notifications = messages.map(text => ({ id: Date.now() + Math.random(), content: { text } }))
    if (messages.length > 0) state.change({ notifications: [...state.current.notifications, ...notifications] })
  }
}
