/** The numbers in a text with the point of the page's language: "1,54 MB" in German. Their digits stay as they are. */
export function localNumbers(text: string): string {
  const { lang } = globalThis.document?.documentElement ?? {}
  if (!lang || lang.startsWith('en')) return text
  const [, point = '.'] = /1(.*)5/.exec(new Intl.NumberFormat(lang, { numberingSystem: 'latn' }).format(1.5)) ?? []
  return text.replace(/(\d)\.(?=\d)/g, (_, digit) => digit + point)
}
