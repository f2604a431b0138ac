const blanks = /(?:\s|\/\/.*|\/\*[\s\S]*?\*\/)*/y
const sign = /\.\.\.|=>|[=!]==?|>>>=?|(?:\*\*|<<|>>|&&|\|\||\?\?)=?|\?\.(?!\d)|[+\-*/%&|^<>]=?|[{}()[\];,~?:=.!`]/y
const word = /[\p{ID_Start}$_][\p{ID_Continue}$]*/uy
const number = /(?:0x[\da-f]+|0b[01]+|0o[0-7]+|(?:\d+\.?\d*|\.\d+)(?:e[+-]?\d+)?)(?![\w$])/iy
const quoted = /'(?:[^'\\\n]|\\[\s\S])*'|"(?:[^"\\\n]|\\[\s\S])*"/y
const templateText = /(?:[^\\`$]|\\[\s\S]|\$(?!\{))*/y
const pattern = /\/(?:[^\\/[\n]|\\.|\[(?:[^\\\]\n]|\\.)*\])+\/[a-z]*/y

/** Reads code from left to right. Blanks and comments before what is asked for are passed over. */
export class Reader {
  private position = 0
  /** Where an attempt came to nothing. Without this memory, nested brackets would be tried again and again. */
  private readonly failures = new Set<number>()

  constructor(private readonly code: string) {}

  nextSign(): string | undefined {
    return this.find(sign, this.afterBlanks())
  }

  nextWord(): string | undefined {
    return this.find(word, this.afterBlanks())
  }

  takeWord(): string | undefined {
    return this.takeMatch(word)
  }

  /** Takes the sign or word if it stands here. */
  take(expected: string): boolean {
    const found = this.nextSign() ?? this.nextWord()
    if (found !== expected) return false
    this.position = this.afterBlanks() + found.length
    return true
  }

  expect(expected: string): void {
    if (!this.take(expected)) this.fail(`"${expected}" expected`)
  }

  takeNumber(): number | undefined {
    const digits = this.takeMatch(number)
    return digits === undefined ? undefined : Number(digits)
  }

  takeText(): string | undefined {
    const text = this.takeMatch(quoted)
    return text === undefined ? undefined : plainText(text.slice(1, -1))
  }

  takePattern(): RegExp | undefined {
    const written = this.takeMatch(pattern)
    if (!written) return undefined
    const end = written.lastIndexOf('/')
    return new RegExp(written.slice(1, end), written.slice(end + 1))
  }

  /** The text of a template up to its end or its next expression. */
  templateText(): string {
    const text = this.find(templateText, this.position) ?? ''
    this.position += text.length
    return plainText(text)
  }

  /** Takes the characters if they come next, without a blank between. */
  takeAtOnce(characters: string): boolean {
    const found = this.code.startsWith(characters, this.position)
    if (found) this.position += characters.length
    return found
  }

  /** A statement ends with a semicolon, its line, its block or the code. */
  endStatement(): void {
    const end = this.afterBlanks()
    const lineEnded = this.code.slice(this.position, end).includes('\n')
    if (!this.take(';') && !lineEnded && this.code[end] !== '}' && !this.atEnd) this.fail('";" expected')
  }

  get atEnd(): boolean {
    return this.afterBlanks() === this.code.length
  }

  /** Goes back to where it was when the attempt comes to nothing. */
  attempt<Result>(parse: () => Result | undefined): Result | undefined {
    const start = this.position
    if (this.failures.has(start)) return undefined
    try {
      const result = parse()
      if (result !== undefined) return result
    } catch (error) {
      if (!(error instanceof SyntaxError)) throw error
    }
    this.position = start
    this.failures.add(start)
    return undefined
  }

  fail(problem: string): never {
    throw new SyntaxError(`${problem} at ${this.afterBlanks()} of: ${this.code}`)
  }

  private afterBlanks(): number {
    return this.position + (this.find(blanks, this.position)?.length ?? 0)
  }

  private takeMatch(expected: RegExp): string | undefined {
    const start = this.afterBlanks()
    const found = this.find(expected, start)
    if (found !== undefined) this.position = start + found.length
    return found
  }

  private find(expected: RegExp, position: number): string | undefined {
    expected.lastIndex = position
    return expected.exec(this.code)?.[0]
  }
}

const escapes: Record<string, string> = { n: '\n', t: '\t', r: '\r', b: '\b', f: '\f', v: '\v', 0: '\0', '\n': '' }

function plainText(written: string): string {
  return written.replace(
    /\\(?:u\{([\da-f]+)\}|u([\da-f]{4})|x([\da-f]{2})|([\s\S]))/gi,
    (_, point?: string, unit?: string, byte?: string, character = '') => {
      const code = point ?? unit ?? byte
      return code ? String.fromCodePoint(Number.parseInt(code, 16)) : (escapes[character] ?? character)
    },
  )
}
