import type { Theme } from '@mui/material'

/** Names the style classes of reports for paper. */
export const styleKey = 'report'

/** The drawn report, in which elements keep the order within facts. Unseen signs for that don't leave the page. */
export function drawnReport(report: HTMLElement): string {
  return report.innerHTML.replace(/\u2068([^\u2069]*)\u2069(?![^<]*>)/g, '<bdi>$1</bdi>')
}

/** A whole document of the drawn report, with the styles and fonts that it needs. */
export function paperDocument(html: string): string {
  const sheets = document.querySelectorAll(`style[data-emotion^="${styleKey}"]`)
  const styles = [...sheets].map(({ textContent }) => textContent).join('')
  const css = (fontRules(styles) + styles).replaceAll('</', '<\\/')
  return `
      <!DOCTYPE html>
    <html>
      <head>
        <title>Report</title>
        <style id="css">${css}</style>
      </head>
      <body>
        <div id="printRoot">${html}</div>
      </body>
    </html>
  `
}

/** The fonts of the page that the styles name, from where the page has them. */
function fontRules(styles: string): string {
  const rules = [...document.styleSheets].flatMap(sheet => {
    try {
      return [...sheet.cssRules].map(rule => ({ rule, base: sheet.href ?? document.baseURI }))
    } catch {
      // Another site's.
      return []
    }
  })
  return rules
    .flatMap(({ rule, base }) => {
      if (!(rule instanceof CSSFontFaceRule)) return []
      const family = rule.style.getPropertyValue('font-family').replace(/["']/g, '')
      if (!styles.includes(family)) return []
      return rule.cssText.replace(/url\("(.*?)"\)/g, (_, address: string) => `url("${new URL(address, base).href}")`)
    })
    .join('')
}

/** A whole document of the drawn mail. Its styles stand on its elements. */
export function mailDocument(html: string, { components }: Theme): string {
  const added = (components as { headReportHtml?: { styleOverrides?: unknown } } | undefined)?.headReportHtml
  const head = Array.isArray(added?.styleOverrides) ? added.styleOverrides.join(' ') : ''
  return `<!doctype html>
<html lang="en">
<head>
<meta charset="UTF-8">
<meta name="viewport" content="width=device-width, user-scalable=no, initial-scale=1.0, maximum-scale=1.0, minimum-scale=1.0">
<meta http-equiv="X-UA-Compatible" content="ie=edge">
<title>Document</title>
${head}
</head>
<body>
${html}
</body>
</html>`
}
