import { readdirSync, readFileSync } from 'node:fs'

const declaration = /^export enum (\w+) \{(.*?)^\}/gms
const member = /^ {2}(\w+)(?: = ('.*?'|-?\d+))?,$/gm
/** Where enumerations stand together that are not needed together. Code beside them would bring all of them along. */
const collection = /\/src\/(shared\/enumerations|native\/services)\/[^/]+\.ts$/

/**
 * Browsers load whole modules, so the first page would bring along the words of every journey because it knows one of them.
 * So code that names a member of an enumeration gets its value in place, and enumerations that are used otherwise get modules of
 * their own.
 * @returns {import('vite').Plugin}
 */
export function lightEnums() {
  const values = memberValues()
  return {
    name: 'light-enums',
    apply: 'build',
    enforce: 'pre',
    load(id) {
      const [file = '', name] = id.split('?enum=')
      if (!collection.test(file)) return undefined
      const source = readFileSync(file, 'utf8')
      if (name) return inShort([...source.matchAll(declaration)].find(([, each]) => each === name))
      return source.replace(declaration, (text, each) => {
        // As many lines as before, so that errors name the right ones.
        return `import { ${each} } from '${file}?enum=${each}'; export { ${each} }${text.replace(/./g, '')}`
      })
    },
    transform(code, id) {
      if (!/\/src\/[^?]+\.tsx?$/.test(id)) return undefined
      return { code: code.replace(/(?<![\w$.'])[A-Z]\w+\.\w+\b/g, named => values.get(named) ?? named), map: null }
    },
  }
}

/** Members that count up are written as a list of their names: hundreds of them come with the first page. */
function inShort([text = '', name, body = ''] = []) {
  const members = [...body.matchAll(member)]
  const first = Number(members[0]?.[2] ?? 0)
  const counts = members.every(([, , value], place) => value === undefined || Number(value) === first + place)
  if (!counts || members.length < [...body.matchAll(/^ {2}\w/gm)].length) return text
  const names = members.map(([, key]) => key).join(' ')
  return `export const ${name} = Object.fromEntries('${names}'.split(' ').flatMap((name, place) => [[name, place + ${first}], [place + ${first}, name]]))`
}

/** The value of each member as code, by the name that it is used under. */
function memberValues() {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(name => /\.tsx?$/.test(name))
  const source = files.map(name => readFileSync(`src/${name}`, 'utf8')).join('\n')
  const names = [...source.matchAll(/\b(?:const|let|class|function|enum) (\w+)/g)].map(([, name]) => name)
  const values = new Map()
  for (const [, name = '', body = ''] of source.matchAll(declaration)) {
    const members = [...body.matchAll(member)]
    // A name that stands for something else, too, and members that are computed are left as they are.
    const isPlain = members.length === [...body.matchAll(/^ {2}\w/gm)].length
    if (!isPlain || names.indexOf(name) !== names.lastIndexOf(name)) continue
    let next = 0
    for (const [, key, value = String(next)] of members) {
      if (!value.startsWith("'")) next = Number(value) + 1
      values.set(`${name}.${key}`, `(${value})`)
    }
  }
  return values
}
