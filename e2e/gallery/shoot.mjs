// Takes a screenshot of each view in each state and size, and names what a customer could not use.
//
//   node e2e/gallery/shoot.mjs FOLDER [VIEW or VIEW/STATE]... [theme=NAME] [flavour=KEY]
import { spawnSync } from 'node:child_process'
import { resolve } from 'node:path'
import { fileURLToPath } from 'node:url'

const [folder, ...rest] = process.argv.slice(2)
if (!folder) throw new Error('Give the folder for the screenshots.')
const views = rest.filter(word => !word.includes('='))
const { theme = '', flavour = '' } = Object.fromEntries(rest.map(word => word.split('=')))

const pattern = `^(${views.map(view => `${view.replace('/', ' ')}( |$)`).join('|')})`
const { status } = spawnSync(
  process.execPath,
  ['node_modules/vitest/vitest.mjs', 'run', '--project=views', `--testNamePattern=${pattern}`],
  {
    cwd: fileURLToPath(new URL('../..', import.meta.url)),
    env: { ...process.env, SHOTS_FOLDER: resolve(folder), SHOTS_THEME: theme, SHOTS_FLAVOUR: flavour },
    stdio: 'inherit',
  },
)
console.log(`The screenshots are in ${folder}`)
process.exitCode = status ?? 1
