/** One that nothing closes goes on to the end of the text. */
const placeholder = /\$\{(.*?)(\}\$|$)/gs

/** Fills the places of a text, such as `${name}$`. One for which there is nothing stays as it is written. */
export function fillPlaceholders(text: string, fill: (name: string, place: number) => string | undefined): string {
  return text.replace(
    placeholder,
    (written, name: string, end: string, place: number) => (end ? fill(name, place) : undefined) ?? written,
  )
}
