import { deepMerge, isRecord } from '#shared'
import { everyJourneyHome } from './every-journey-home.ts'
import { refusesRequest } from './iphone-refusals.ts'
import { madeUpLanguages, translated } from './made-up-language.ts'
import type { PhoneState } from './phone-state.ts'

type Document = Record<string, unknown>

const home = 'applications_user_mobile_dockyra'
const noGuides = { guides: [], articlesGuideMapping: [], suggestionsGuideMapping: [] }

/** The configuration documents that come with the app, by name. They are part of the phone, which has them offline. */
const packaged = byName(import.meta.glob<Document>('../../configuration/**/*.json', { eager: true, import: 'default' }))

/**
 * What each family of journeys adds, in a folder of its own: `documents/<family>/<name of the document>.json`. These
 * fill in for packaged documents that are missing; with every journey they are also laid over those that are there.
 */
const added = byName(import.meta.glob<Document>('../documents/*/**/*.json', { eager: true, import: 'default' }))

/** A configuration document by name: one laid over the others in the phone's state, or the carrier's. */
export function findDocument(state: PhoneState, name: string): Document | undefined {
  if (Object.hasOwn(state.documents, name)) return state.documents[name] ?? undefined
  if (name === 'devices') return catalogueEntry(state)
  const english = carriersDocument(state, name)
  if (!english) return undefined
  const document = state.language in madeUpLanguages ? translated(english, state.language) : english
  if (name === 'theme') return dressed(document, state)
  if (name === 'guidance' && refusesRequest(state, 'guidance', 'runGuideMe')) return { ...document, ...noGuides }
  return withAddresses(document)
}

function carriersDocument({ configuration }: PhoneState, name: string): Document | undefined {
  const [asPackaged] = packaged[name] ?? []
  if (asPackaged && configuration !== 'everyJourney') return asPackaged
  const [first, ...others] = [...(packaged[name] ?? []), ...(added[name] ?? [])]
  const whole = first && others.reduce(layOver, first)
  return whole && configuration === 'everyJourney' && name === home ? everyJourneyHome(whole) : whole
}

/** Records are joined member by member, lists end to end; of two other values the second holds. */
function layOver(below: Document, above: Document): Document {
  const joined = Object.entries(above).map(([key, value]) => {
    const known = below[key]
    if (Array.isArray(known) && Array.isArray(value)) return [key, [...known, ...value]]
    return [key, isRecord(known) && isRecord(value) ? layOver(known, value) : value]
  })
  return { ...below, ...Object.fromEntries(joined) }
}

/** The theme in the look that was chosen for the phone. */
function dressed(theme: Document, { look, darkTheme }: PhoneState): Document {
  const { extensionThemes } = theme as { extensionThemes?: Document[] }
  const { name: _, ...dark } = extensionThemes?.find(({ name }) => name === 'default_theme_dark') ?? {}
  return deepMerge(structuredClone(theme), { ...(darkTheme && dark), qorViewsFlavor: look })
}

/** Stores name the stand-in cloud's endpoints by their path; on the phone these are whole addresses. */
function withAddresses(document: Document): Document {
  const origin = globalThis.location?.origin ?? ''
  return JSON.parse(JSON.stringify(document).replaceAll('"/cloud/', `"${origin}/cloud/`))
}

/** What the maker's catalogue of devices says about this one. */
function catalogueEntry({ make, model, friendlyName, storageTotal }: PhoneState) {
  return {
    make,
    model,
    friendlyName,
    imageUrl: '',
    providerMappingMake: { default: make },
    providerMappingModel: { default: model },
    subModelMapping: [{ capacityGB: storageTotal / 1e9, providerMapping: { default: model } }],
    physicalKeysMapping: {},
  }
}

function byName(files: Record<string, Document>): Partial<Record<string, Document[]>> {
  const documents: Record<string, Document[]> = {}
  for (const [path, document] of Object.entries(files)) {
    const name = path.replace(/^..\/..\/configuration\/|^..\/documents\/[^/]+\/|\.json$/g, '')
    documents[name] = [...(documents[name] ?? []), document]
  }
  return documents
}
