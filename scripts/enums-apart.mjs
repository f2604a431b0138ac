import { readFile } from 'node:fs/promises'

const enumeration = /^export enum (\w+) \{.*?^\}/gms

/**
 * Gives every enumeration a module of its own. Browsers load whole modules, and otherwise the first page would bring along
 * the words of every journey because it knows one of them.
 * @returns {import('vite').Plugin}
 */
export function enumsApart() {
  return {
    name: 'enums-apart',
    apply: 'build',
    enforce: 'pre',
    async load(id) {
      const [file = '', name] = id.split('?enum=')
      if (!/\/src\/(shared\/enumerations|native\/services)\/[^/]+\.ts$/.test(file)) return undefined
      const source = await readFile(file, 'utf8')
      if (name) return [...source.matchAll(enumeration)].find(([, each]) => each === name)?.[0]
      return source.replace(enumeration, (_, each) => {
        return `import { ${each} } from '${file}?enum=${each}'\nexport { ${each} }`
      })
    },
  }
}
