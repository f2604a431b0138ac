/** A single grey dot, where nothing can draw. */
const plain = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAAAAAA6fptVAAAACklEQVR4nGNoAAAAggCBd81ytgAAAABJRU5ErkJggg=='

/** The icon of an app as the phone hands it out, a picture in Base64: its first letter on a colour of its own. */
export async function appIcon(label: string): Promise<string> {
  if (!globalThis.OffscreenCanvas) return plain
  const canvas = new OffscreenCanvas(96, 96)
  const pen = canvas.getContext('2d')
  if (!pen) return plain
  const hue = [...label].reduce((sum, letter) => sum + letter.charCodeAt(0) * 37, 0) % 360
  pen.fillStyle = `hsl(${hue} 55% 42%)`
  pen.fillRect(0, 0, 96, 96)
  pen.fillStyle = 'white'
  pen.font = '600 56px sans-serif'
  pen.textAlign = 'center'
  pen.fillText(label.charAt(0), 48, 68)
  const bytes = await (await canvas.convertToBlob()).bytes()
  return btoa(String.fromCharCode(...bytes))
}
