/** One that nothing closes goes on to the end of the text. */
const placeholder = /\$\{(.*?)(\}\$|$)/gs

/** Fills the places of a text, such as `${name}$`. One for which there is nothing stays as it is written. */
export function fillPlaceholders(text: string, fill: (name: string) => string | undefined): string {
  return text.replace(placeholder, (written, name: string, end: string) => (end ? fill(name) : undefined) ?? written)
}
