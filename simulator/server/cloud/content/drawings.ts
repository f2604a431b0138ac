interface Row {
  label: string
  /** What stands at the end of the line. */
  value?: string
  /** The line has a switch. */
  isOn?: boolean
  /** This is where to tap. */
  isMeant?: boolean
}

const ink = '#14253a'
const quiet = '#56687d'
const blue = '#0059b9'

/** A page of the phone's settings, with a ring around what the article is about. */
export function settingsPage(title: string, rows: Row[]): string {
  const height = 74 + rows.length * 46
  const meant = rows.filter(({ isMeant }) => isMeant).map(({ label }) => label)
  return drawing(
    height,
    [title, ...meant].join(', '),
    `<text x="20" y="46" font-size="19" font-weight="700" fill="${ink}">${title}</text>`,
    ...rows.map((row, place) => drawRow(row, 62 + place * 46)),
  )
}

function drawRow({ label, value = '', isOn, isMeant }: Row, y: number): string {
  const knob = isOn ? 251 : 235
  const end =
    isOn === undefined
      ? `<text x="260" y="${y + 28}" font-size="13" text-anchor="end" fill="${quiet}">${value}</text>`
      : `<rect x="225" y="${y + 13}" width="36" height="20" rx="10" fill="${isOn ? blue : '#a3b1c2'}"/>
         <circle cx="${knob}" cy="${y + 23}" r="7" fill="#fff"/>`
  const ring = `<rect x="8" y="${y + 2}" width="264" height="42" rx="12" fill="#e6f0fb" stroke="${blue}" stroke-width="2"/>`
  return `${isMeant ? ring : ''}<text x="20" y="${y + 28}" font-size="15" fill="${ink}">${label}</text>${end}`
}

/** A battery with the part marked that is best kept. */
export function battery(from: number, to: number): string {
  const at = (percent: number) => 40 + percent * 1.9
  const mark = (percent: number) =>
    `<text x="${at(percent)}" y="118" font-size="14" text-anchor="middle" fill="${ink}">${percent}%</text>`
  return drawing(
    140,
    `Between ${from}% and ${to}%`,
    `<rect x="36" y="36" width="198" height="58" rx="12" fill="none" stroke="${ink}" stroke-width="4"/>
     <rect x="238" y="54" width="8" height="22" rx="4" fill="${ink}"/>
     <rect x="${at(from)}" y="42" width="${at(to) - at(from)}" height="46" rx="6" fill="#16713f"/>`,
    mark(from),
    mark(to),
  )
}

/** It looks the same on dark pages. */
function drawing(height: number, label: string, ...parts: string[]): string {
  return `<svg role="img" aria-label="${label}" viewBox="0 0 280 ${height}" width="280" height="${height}">
    <rect x="1" y="1" width="278" height="${height - 2}" rx="20" fill="#fff" stroke="#cad4e0" stroke-width="2"/>${parts.join('')}</svg>`
}
