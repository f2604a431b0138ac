/**
 * Cuts an article before each of its headings. What has nothing to read or to look at gives no slide. All of it stays in a document
 * of its own, where nothing runs.
 */
export function cutIntoSlides(html: string): string[] {
  const article = new DOMParser().parseFromString(html, 'text/html')
  const slides: HTMLElement[] = []
  for (const node of [...article.body.childNodes]) {
    const begins =
      node instanceof HTMLElement && (node.matches('h2') || (node.matches('div') && node.querySelector('h2')))
    if (begins || slides.length === 0) slides.push(article.createElement('div'))
    slides.at(-1)?.append(node)
  }
  const hasContent = (slide: HTMLElement) => slide.textContent.trim() || slide.querySelector('img, svg, video')
  return slides.filter(hasContent).map(({ innerHTML }) => innerHTML)
}
