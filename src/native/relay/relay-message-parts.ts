import { debugLog, generateGuid } from '#shared'

const log = debugLog('qor:relay-api-client')

/** What a part carries besides its slice and the message's id: four separators, a flag and two numbers. */
const headerLength = 25

/**
 * Splits a text into parts of a limited size, each as `message id;encoded;parts;index;slice`. A text with characters
 * outside ASCII is encoded first, so that a character is a byte and the limit holds for both.
 */
export function splitIntoParts(text: string, maxMessageSize: number): string[] {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: all of ASCII
  const isEncoded = /[^\x00-\x7f]/.test(text)
  if (isEncoded) log('Message length is different than byte-size - encoding')
  const content = isEncoded ? encodeMessage(text) : text
  const id = generateGuid()
  const sliceLength = maxMessageSize - (id.length + headerLength)
  const count = Math.ceil(content.length / sliceLength)
  return Array.from({ length: count }, (_, index) => {
    const slice = content.slice(index * sliceLength, (index + 1) * sliceLength)
    return `${id};${isEncoded ? 1 : 0};${count};${index};${slice}`
  })
}

/** Puts messages together again from parts that arrive in any order. */
export class MessageAssembler {
  private readonly messagesMap = new Map<string, { count: number; slices: Map<number, string> }>()

  /** The text of the message whose last missing part this is. */
  add(part: string): string | undefined {
    const [id = '', encoded, numberOfParts = '', index = '', ...rest] = part.split(';')
    if (!/^\d+$/.test(numberOfParts)) {
      log('Got invalid numberOfParts=%s. Not handling this message', numberOfParts)
      return
    }
    const message = this.messagesMap.get(id) ?? { count: Number(numberOfParts), slices: new Map() }
    const { count, slices } = message
    if (!/^\d+$/.test(index) || Number(index) >= count) return
    this.messagesMap.set(id, message)
    slices.set(Number(index), rest.join(';'))
    if (slices.size < count) return

    this.messagesMap.delete(id)
    const content = Array.from({ length: count }, (_, position) => slices.get(position)).join('')
    return Number(encoded) ? decodeMessage(content) : content
  }
}

function encodeMessage(text: string): string {
  return btoa(encodeURIComponent(text))
}

function decodeMessage(text: string): string {
  return decodeURIComponent(atob(text))
}
