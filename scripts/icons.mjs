// Cuts the icons that the app and its packaged documents name out of the whole icon font, which is ten times as large.
import { readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { pathToFileURL } from 'node:url'
import { convert } from 'fontverter'
import { Blob, Face, Font, shape, Buffer as Text } from 'harfbuzzjs'
import subsetFont from 'subset-font'

const wholeFont = 'public/fonts/MaterialIconFont.woff2'
const smallFont = 'public/fonts/NamedIcons.woff2'
const list = 'src/views/widgets/icons/named-icons.ts'

/**
 * Opens one of the two fonts, to look up the one character that it draws for a name.
 * @param {'whole' | 'small'} which
 */
export async function openIconFont(which) {
  const file = readFileSync(which === 'whole' ? wholeFont : smallFont)
  const face = new Face(new Blob(await convert(file, 'truetype')))
  const font = new Font(face)
  /** @param {string} text */
  const draw = text => {
    const drawn = new Text()
    drawn.addText(text)
    drawn.guessSegmentProperties()
    shape(font, drawn)
    return drawn.getGlyphInfos().map(({ codepoint }) => codepoint)
  }
  const characters = [...face.collectUnicodes()].map(code => String.fromCodePoint(code))
  const byGlyph = new Map(characters.map(character => [draw(character)[0], character]))
  /** @param {string} name */
  return name => {
    const [glyph, ...others] = draw(name)
    return name.length > 1 && others.length === 0 ? byGlyph.get(glyph) : undefined
  }
}

/** The icons that the code and the packaged documents name, each on a line that speaks of an icon. */
export async function namedIcons() {
  const characterOf = await openIconFont('whole')
  const files = ['configuration', 'src'].flatMap(folder =>
    readdirSync(folder, { recursive: true, encoding: 'utf8' }).map(file => `${folder}/${file}`),
  )
  const lines = files
    .filter(file => /\.(json|tsx?)$/.test(file) && !/\.(test|testing|states)\.|named-icons/.test(file))
    .flatMap(file => readFileSync(file, 'utf8').split('\n'))
  const words = lines
    .filter(line => /icon/i.test(line))
    .flatMap(line => line.match(/(?<=["'])[a-z][a-z0-9_]+(?=["'])/g) ?? [])
  return [...new Set(words)].filter(characterOf).sort()
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) {
  const names = await namedIcons()
  const characterOf = await openIconFont('whole')
  const text = names.join('') + names.map(characterOf).join('')
  const options = /** @type {const} */ ({ noLayoutClosure: true, noHinting: true, targetFormat: 'woff2' })
  writeFileSync(smallFont, await subsetFont(readFileSync(wholeFont), text, options))
  writeFileSync(
    list,
    `/** Made by \`node scripts/icons.mjs\`: what \`${smallFont}\` draws. */\nexport const namedIcons =\n  '${names.join(' ')}'\n`,
  )
  console.log(`${names.length} icons`)
}
