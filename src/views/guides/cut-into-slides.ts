/** Cuts an article before each of its headings. What has nothing to read or to look at gives no slide. */
export function cutIntoSlides(html: string): string[] {
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  const slides: HTMLElement[] = []
  for (const node of [...body.childNodes]) {
    const begins =
      node instanceof HTMLElement && (node.matches('h2') || (node.matches('div') && node.querySelector('h2')))
    if (begins || slides.length === 0) slides.push(document.createElement('div'))
    slides.at(-1)?.append(node)
  }
  const hasContent = (slide: HTMLElement) => slide.textContent.trim() || slide.querySelector('img, svg, video')
  return slides.filter(hasContent).map(({ innerHTML }) => innerHTML)
}
