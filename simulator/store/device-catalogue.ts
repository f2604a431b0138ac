type Known = [os: string, make: string, model: string, friendlyName: string, colour: string, capacities: number[]]

/** The maker's catalogue, as far as this store needs it, with the colour of each phone's case and its sizes of storage. */
const known: Known[] = [
  ['android', 'Aldermoor', 'AM-720', 'Aldermoor Seven', '#2f5d8c', [128]],
  ['android', 'Aldermoor', 'AM-730', 'Aldermoor Seven Plus', '#31465c', [128, 256]],
  ['android', 'Aldermoor', 'AM-540', 'Aldermoor Five', '#7a5d8c', [64, 128]],
  ['android', 'Corvane', 'CV-310', 'Corvane Three', '#8c4f2f', [64]],
  ['android', 'Corvane', 'CV-410', 'Corvane Four', '#4f6b3d', [64, 128]],
  ['android', 'Samsung', 'SM-S901B', 'Galaxy S22', '#4a5a4f', [128, 256]],
  ['android', 'Tarnholm', 'TH-1', 'Tarnholm One', '#3d3d44', [128]],
  ['ios', 'Apple', 'iPhone 12', 'iPhone 12', '#22384f', [64, 128, 256]],
  ['ios', 'Apple', 'iPhone 13', 'iPhone 13', '#f0d4d8', [128, 256, 512]],
  ['ios', 'Apple', 'iPhone 14', 'iPhone 14', '#c9d8e6', [128]],
  ['ios', 'Apple', 'iPhone 15', 'iPhone 15', '#d6e3d1', [128, 256, 512]],
]

/** What of their versions tells which is newer. */
const scores: Partial<Record<string, string>> = { android: '<DD_SLASH_LAST_5_LEX>', ios: '<DIGITS_DOTS>' }

/** What the catalogue says about these devices: of one system, of one make, or a single model. */
export function findDevices(place: string[] = []) {
  const wanted = place.map(part => part.toLowerCase())
  return known
    .filter(device => wanted.every((part, index) => !part || String(device[index]).toLowerCase() === part))
    .map(([os, make, model, friendlyName, colour, capacities]) => ({
      identifiers: { device: [os, make.toLowerCase(), model.toLowerCase()] },
      data: {
        friendlyName,
        make,
        model,
        imageUrl: picture(colour, os === 'ios'),
        versionScoreMethod: scores[os],
        providerMappingMake: { default: make },
        providerMappingModel: { default: model },
        subModelMapping: capacities.map(capacityGB => ({ capacityGB, providerMapping: { default: model } })),
      },
    }))
}

/** A phone from behind and from the front. */
function picture(colour: string, isApple: boolean): string {
  const lenses = isApple ? '<circle cx="42" cy="30" r="7"/><circle cx="42" cy="50" r="7"/>' : ''
  const camera = isApple
    ? '<rect x="30" y="18" width="26" height="44" rx="10"/>'
    : '<rect x="30" y="20" width="46" height="16" rx="8"/>'
  return `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 160 220"><rect x="20" y="8" width="96" height="196" rx="18" fill="${colour}"/>` +
      `<g fill="#0003">${camera}</g><g fill="#0006">${lenses}</g><rect x="52" y="16" width="96" height="196" rx="18" fill="#14202e"/>` +
      `<rect x="57" y="21" width="86" height="186" rx="14" fill="url(#s)"/><defs><linearGradient id="s" x2="1" y2="1">` +
      `<stop stop-color="${colour}"/><stop offset="1" stop-color="#eaf2fb"/></linearGradient></defs></svg>`,
  )}`
}
