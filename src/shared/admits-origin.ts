/** Whom a socket server admits besides pages of this machine, as its library knows the setting. */
export interface CrossOriginSetting {
  origin?: boolean | string | RegExp | (string | RegExp)[]
}

const thisMachine = new Set(['localhost', '127.0.0.1', '[::1]'])

/**
 * Whether a socket server lets a caller in. Programs name no origin and may come; of web pages only those of this machine
 * and of the origins in the setting, for any page that a browser here has open can reach the server.
 */
export function admitsOrigin(origin: string | undefined, { origin: named }: CrossOriginSetting = {}): boolean {
  if (origin === undefined || (URL.canParse(origin) && thisMachine.has(new URL(origin).hostname))) return true
  return [named].flat().some(each => {
    return each instanceof RegExp ? each.test(origin) : each === true || each === '*' || each === origin
  })
}
