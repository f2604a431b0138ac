/** Node, where the app runs in it on a desktop; nothing in a web view. */
const nodeProcess = (globalThis as { process?: NodeJS.Process }).process

/** The name of the machine that runs the app; empty where the platform doesn't tell. */
export const machineHostName = readHostName()

function readHostName(): string {
  try {
    return nodeProcess?.getBuiltinModule('node:os').hostname() ?? ''
  } catch {
    return nodeProcess?.platform === 'win32' ? askWindows() : ''
  }
}

function askWindows(): string {
  try {
    const answer = nodeProcess?.getBuiltinModule('node:child_process').execSync('wmic computersystem get name')
    return String(answer).replace('Name', '').trim()
  } catch {
    return ''
  }
}
