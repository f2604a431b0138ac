/*
 * Parses code in a single pass straight into closures, without a syntax tree. Each parsing method
 * takes its part from the shared `Reader` and returns functions that later do the work on a
 * `Scope`, so syntax errors surface before anything runs, and parsed code can run repeatedly. An
 * expression passes from assignment through the conditional, operators and prefixes down to chains
 * and operands, each level asking the next tighter one. At run time, members and calls go through
 * `members.ts`, and `paid` and `spend` charge the work to the allowance of the current run.
 */
import { paid, spend } from './limits.ts'
import { callFunction, memberName, readMember, writeMember } from './members.ts'
import { operators, prefixes } from './operators.ts'
import { Reader } from './reader.ts'

/** The names that code sees: its own, then those around it. */
export interface Scope {
  /**
   * A `Map` and not a record, so that a name such as `toString` finds only what was put there.
   */
  names: Map<string, unknown>
  outer?: Scope
}

export type Run<Result = unknown> = (scope: Scope) => Result

/** A parsed expression. What can stand left of "=" also sets; a member also calls, on its owner. */
interface Expression {
  get: Run
  /**
   * Missing where a value can not be assigned to. The `=` is then left unread, and whoever reads
   * on meets it.
   */
  set?: (scope: Scope, value: unknown) => void
  /**
   * Exists so that the owner is evaluated once and still becomes `this` of the call.
   */
  call?: (scope: Scope, values: Run<unknown[]>, optional: boolean) => unknown
}

/** Gives a value, or its parts, new names. */
type Bind = (scope: Scope, value: unknown) => void

/** What a statement returned, unless the next one follows. */
type Returned = { value: unknown } | undefined

/** The value of a chain that `?.` broke off. */
const brokenOff = Symbol('broken off')

/** Words of the language that name no value. Most of them belong to syntax that expressions have no use for. */
const reservedWords = new Set(
  `break case catch class const continue debugger default delete do else enum export extends finally for function if
  import in instanceof let new return super switch throw try typeof var void while with yield`.split(/\s+/),
)

/**
 * Turns the body of a function into what runs it: expressions, declarations, "if" and "return". Anything else is a
 * `SyntaxError`.
 */
export function parse(code: string): Run {
  const reader = new Reader(code)
  const body = new Parser(reader).statements(() => reader.atEnd)
  return scope => body(scope)?.value
}

/**
 * The position of the reader is the only state that changes while parsing, so the order of the
 * `take` calls is the grammar.
 */
class Parser {
  constructor(private readonly reader: Reader) {}

  statements(atEnd: () => boolean): Run<Returned> {
    const statements: Run<Returned>[] = []
    // `atEnd` may take the closing sign itself, as `block` has it do, so it is asked just once
    // before each statement.
    while (!atEnd()) statements.push(this.statement())
    return scope => {
      for (const run of statements) {
        const returned = run(scope)
        // The wrapper is an object even around undefined, so a bare `return` stops the statements
        // after it as well.
        if (returned) return returned
      }
      return undefined
    }
  }

  private statement(): Run<Returned> {
    const { reader } = this
    if (reader.take(';')) return () => undefined
    // At the start of a statement a `{` opens a block. A record can only begin where an expression
    // is expected.
    if (reader.take('{')) return this.block()
    if (reader.take('if')) {
      reader.expect('(')
      const condition = this.expressions()
      reader.expect(')')
      const then = this.statement()
      // An `else` belongs to the nearest `if`, because the inner statement is parsed first and
      // takes it.
      const otherwise = reader.take('else') ? this.statement() : () => undefined
      return scope => (condition(scope) ? then(scope) : otherwise(scope))
    }
    const returns = reader.take('return')
    const declares = ['const', 'let', 'var'].some(word => reader.take(word))
    const value = declares ? this.declarations() : returns && this.endsHere() ? () => undefined : this.expressions()
    // Refuses what is left over on the way: `return 5 apples` reads 5 and fails here.
    reader.endStatement()
    return scope => {
      const result = value(scope)
      return returns ? { value: result } : undefined
    }
  }

  private block(): Run<Returned> {
    // Taking the `}` is the end condition. Each run gets a scope of its own, so names declared
    // inside, with `var` too, end with the block.
    const run = this.statements(() => this.reader.take('}'))
    return scope => run(within(scope))
  }

  private endsHere(): boolean {
    const next = this.reader.nextSign()
    return next === ';' || next === '}' || this.reader.atEnd
  }

  private declarations(): Run {
    const bind = this.target()
    const value = this.reader.take('=') ? this.expression().get : () => undefined
    const next = this.reader.take(',') ? this.declarations() : () => undefined
    return scope => {
      // Binds before the next declaration runs, so in `let a = 1, b = a` the second one sees the
      // first.
      bind(scope, value(scope))
      next(scope)
    }
  }

  /** One expression, or several with commas between: the last one is the value. */
  private expressions(): Run {
    const first = this.expression().get
    if (!this.reader.take(',')) return first
    const rest = this.expressions()
    return scope => {
      first(scope)
      return rest(scope)
    }
  }

  private expression(): Expression {
    const { reader } = this
    // `(a, b)` may open a function or be a plain expression, and only the arrow behind it tells.
    // So parameters are tried first, and without an arrow the same code is read again as an
    // expression.
    const parameters = reader.attempt(() => this.parameters())
    if (parameters) return { get: this.arrowFunction(parameters) }

    const left = this.conditional()
    const operator = reader.nextSign() ?? ''
    const { set } = left
    // `+=` ends with "=" and assigns, while `<=` and `==` do so too but are operators of their
    // own.
    if (!set || !operator.endsWith('=') || operators.has(operator)) return left
    reader.take(operator)
    // Reading a whole expression here makes `a = b = 1` set both names.
    const right = this.expression().get
    // For `a += 2` the operator without its last sign is `+`, so the value is that of `a + 2`.
    const value = operator === '=' ? right : combine(operator.slice(0, -1), left.get, right)
    return {
      get: scope => {
        const result = value(scope)
        set(scope, result)
        return result
      },
    }
  }

  /** What stands before the arrow of a function, with the arrow. */
  private parameters(): Bind | undefined {
    const { reader } = this
    let bind: Bind
    // The arguments arrive as one list, so parameters are taken apart like the pattern `[a, b]`,
    // defaults and `...rest` included.
    if (reader.take('(')) bind = this.listTarget(')')
    else {
      const bindOne = this.nameTarget()
      bind = (scope, values) => bindOne(scope, (values as unknown[])[0])
    }
    return reader.take('=>') ? bind : undefined
  }

  private arrowFunction(bind: Bind): Run {
    // A `{` after the arrow is a body, so a function that answers a record needs brackets around
    // it.
    const block = this.reader.take('{') && this.block()
    const body: Run = block ? scope => block(scope)?.value : this.expression().get
    return scope =>
      (...values: unknown[]) => {
        // Also charges calls that do not come through `callFunction`, such as those `map` makes to
        // its callback.
        spend(10)
        // A fresh scope for each call keeps recursive calls apart. Its outer one is where the
        // function was made, not where it is called.
        const inner = within(scope)
        bind(inner, values)
        return body(inner)
      }
  }

  private conditional(): Expression {
    const condition = this.operation(0)
    // Returned untouched, because a wrapper would lose `set` and with it the assignment.
    if (!this.reader.take('?')) return condition
    const then = this.expression().get
    this.reader.expect(':')
    const otherwise = this.expression().get
    return { get: scope => (condition.get(scope) ? then(scope) : otherwise(scope)) }
  }

  /** Operands with operators between that bind at least so tightly. */
  private operation(atLeast: number): Expression {
    let left = this.prefixed()
    for (;;) {
      const operator = this.nextOperator()
      // Whatever is no operator gets -1, below every level asked for, and ends the loop.
      const binds = operators.get(operator)?.binds ?? -1
      if (binds < atLeast) return left
      this.reader.take(operator)
      // One level more makes equals group from the left: in `8 - 3 - 2` the right side stops at
      // the second minus, giving 3. `**` keeps its level and groups from the right: `-1 + 2 ** 3
      // ** 2` is -1 + 2 ** 9, so 511.
      const right = this.operation(operator === '**' ? binds : binds + 1)
      left = { get: combine(operator, left.get, right.get) }
    }
  }

  private prefixed(): Expression {
    const operator = this.nextOperator()
    const apply = prefixes.get(operator)
    if (!apply) return this.chain()
    this.reader.take(operator)
    const { get } = this.prefixed()
    // Paid before the operator applies, because `-` or `+` on a list first turns it into text.
    return { get: scope => apply(paid(get(scope))) }
  }

  private nextOperator(): string {
    return this.reader.nextSign() ?? this.reader.nextWord() ?? ''
  }

  /** An operand with the members, indexes and calls that follow it. */
  private chain(): Expression {
    const { reader } = this
    let link = reader.take('new') ? this.construction() : this.operand()
    let canBreakOff = false
    for (;;) {
      const optional = reader.take('?.')
      // Stays set for the rest of the chain, since one `?.` can break off all links after it.
      canBreakOff ||= optional
      if (reader.take('(')) link = call(link, this.values(')'), optional)
      else if (reader.take('[')) link = member(link, this.index(), optional)
      else if (optional || reader.take('.')) link = member(link, this.memberName(), optional)
      else break
    }
    const { get } = link
    if (!canBreakOff) return link
    // The mark must not leave its chain, so it becomes undefined here. Having no `set`, such a
    // chain can not be assigned to.
    return {
      get: scope => {
        const value = get(scope)
        return value === brokenOff ? undefined : value
      },
    }
  }

  private construction(): Expression {
    const { reader } = this
    let type = this.operand()
    // Only names before the first bracket belong to the type. In `new Date(0).getTime()` the call
    // of `getTime` is left to `chain`.
    while (reader.take('.')) type = member(type, this.memberName(), false)
    const values = reader.take('(') ? this.values(')') : () => []
    return {
      get: scope => {
        const maker = type.get(scope)
        if (typeof maker !== 'function') throw new TypeError('Not a constructor')
        return paid(Reflect.construct(maker, values(scope).map(paid)))
      },
    }
  }

  private memberName(): Run {
    // Takes reserved words too, so `value.default` is readable. Closed names are refused later,
    // when the member is used.
    const name = this.reader.takeWord() ?? this.reader.fail('Name expected')
    return () => name
  }

  private index(): Run {
    const key = this.expressions()
    this.reader.expect(']')
    return scope => paid(key(scope))
  }

  private operand(): Expression {
    const { reader } = this
    if (reader.take('(')) {
      const value = this.expressions()
      reader.expect(')')
      return { get: value }
    }
    if (reader.take('[')) return { get: this.values(']') }
    if (reader.take('{')) return { get: this.record() }
    if (reader.take('`')) return { get: this.template() }

    const constant = reader.takeNumber() ?? reader.takeText()
    // Compared with undefined, because 0 and the empty text are constants as well.
    if (constant !== undefined) return { get: () => constant }
    // A `/` begins a pattern only here, where an operand is due. After an operand, `operation`
    // takes it as a division.
    const pattern = reader.takePattern()
    // A new one for each evaluation, since a pattern with the flag `g` remembers where its last
    // search ended.
    if (pattern) return { get: () => new RegExp(pattern) }
    return variable(this.name())
  }

  private name(): string {
    const name = this.reader.takeWord()
    if (!name || reservedWords.has(name)) this.reader.fail('Unexpected code')
    return name
  }

  private template(): Run<string> {
    const { reader } = this
    const text = reader.templateText()
    if (reader.takeAtOnce('`')) return () => text
    if (!reader.takeAtOnce('${')) reader.fail('"`" expected')
    const value = this.expressions()
    reader.expect('}')
    // Reads on behind the `}` up to the next value or the closing sign, so a template with two
    // values nests two levels deep.
    const rest = this.template()
    return scope => paid(`${text}${paid(value(scope))}${rest(scope)}`)
  }

  /** The values of a list or a call, up to the closing sign. */
  private values(end: string): Run<unknown[]> {
    const items = this.separated(end, (): Run<unknown[]> => {
      const spread = this.reader.take('...')
      const { get } = this.expression()
      return spread ? scope => [...(get(scope) as Iterable<unknown>)] : scope => [get(scope)]
    })
    // Each item answers a list, and flattening one level joins them: `[...[1, 2], [3]]` gives 1, 2
    // and the list of 3.
    return scope => paid(items.flatMap(item => item(scope)))
  }

  private record(): Run {
    const members = this.separated('}', (): Run => {
      if (this.reader.take('...')) return this.expression().get
      const { key, name } = this.key()
      // Without a colon the key doubles as a variable, which only a plain name can do: `{ 'a' }`
      // is refused.
      const { get } = this.reader.take(':') ? this.expression() : variable(name ?? this.reader.fail('":" expected'))
      return scope => ({ [memberName(key(scope))]: get(scope) })
    })
    // Members are the record's own: none of them can give it a prototype.
    return scope => Object.fromEntries(members.flatMap(member => Object.entries(Object(member(scope)))))
  }

  /** The key of a member: a name, a text, a number, or an expression in brackets. */
  private key(): { key: Run; name?: string } {
    if (this.reader.take('[')) return { key: this.index() }
    const constant = this.reader.takeText() ?? this.reader.takeNumber()
    if (constant !== undefined) return { key: () => constant }
    const name = this.reader.takeWord() ?? this.reader.fail('Name expected')
    return { key: () => name, name }
  }

  private separated<Item>(end: string, item: () => Item): Item[] {
    const items: Item[] = []
    while (!this.reader.take(end)) {
      items.push(item())
      // Asking for the end before each item allows an empty list and a comma after the last item.
      if (this.reader.nextSign() !== end) this.reader.expect(',')
    }
    return items
  }

  /** What a declaration or a parameter gives a name to: a value, or the parts of a list or a record. */
  private target(): Bind {
    if (this.reader.take('[')) return this.listTarget(']')
    if (this.reader.take('{')) return this.recordTarget()
    return this.nameTarget()
  }

  private nameTarget(): Bind {
    const name = this.name()
    return (scope, value) => void scope.names.set(name, value)
  }

  private withDefault(bind: Bind): Bind {
    // The default runs only for undefined, not for null, and in the scope of the call, where
    // earlier parameters already have their values.
    if (!this.reader.take('=')) return bind
    const { get } = this.expression()
    return (scope, value) => bind(scope, value === undefined ? get(scope) : value)
  }

  private listTarget(end: string): Bind {
    const parts = this.separated(end, () => {
      const rest = this.reader.take('...')
      const bind = this.withDefault(this.target())
      return { rest, bind }
    })
    return (scope, value) => {
      // Throws for a value that can not be iterated, such as undefined.
      const values = [...(value as Iterable<unknown>)]
      parts.forEach(({ rest, bind }, position) => {
        bind(scope, rest ? values.slice(position) : values[position])
      })
    }
  }

  private recordTarget(): Bind {
    // Filled while parsing, so by the time anything runs the rest knows every name taken before
    // it.
    const taken = new Set<string>()
    const parts = this.separated('}', (): Bind => {
      if (this.reader.take('...')) {
        const bind = this.nameTarget()
        return (scope, value) =>
          bind(scope, Object.fromEntries(Object.entries(Object(value)).filter(([name]) => !taken.has(name))))
      }
      const name = this.reader.takeText() ?? this.reader.takeWord() ?? this.reader.fail('Name expected')
      taken.add(name)
      const toName: Bind = (scope, part) => void scope.names.set(name, part)
      const bind = this.withDefault(this.reader.take(':') ? this.target() : toName)
      // Goes through `readMember`, so taking a record apart opens no member that a dot would not.
      return (scope, value) => bind(scope, readMember(value, name))
    })
    return (scope, value) => {
      for (const bind of parts) bind(scope, value)
    }
  }
}

function within(outer: Scope): Scope {
  return { names: new Map(), outer }
}

function combine(operator: string, left: Run, right: Run): Run {
  const { apply, decides } = operators.get(operator) ?? {}
  // The sides are paid before they are converted, the result after, since `+` can make a text as
  // long as both together.
  if (apply) return scope => paid(apply(paid(left(scope)) as number, paid(right(scope)) as number))
  return scope => {
    const value = left(scope)
    return decides?.(value) ? value : right(scope)
  }
}

const constants = new Map<string, unknown>([
  ['true', true],
  ['false', false],
  ['null', null],
])

/** A name that nothing holds has no value, and setting it has no effect. */
function variable(name: string): Expression {
  if (constants.has(name)) return { get: () => constants.get(name) }
  // Asks `has` and not for the value, so an inner name that holds undefined still hides an outer
  // one. `undefined` itself needs no constant: it is simply a name that nothing holds.
  const holder = (scope: Scope | undefined): Map<string, unknown> | undefined =>
    scope?.names.has(name) ? scope.names : scope && holder(scope.outer)
  return {
    get: scope => holder(scope)?.get(name),
    set: (scope, value) => void holder(scope)?.set(name, value),
  }
}

function member(owner: Expression, key: Run, optional: boolean): Expression {
  const read = (scope: Scope) => {
    const self = owner.get(scope)
    // A break earlier in the chain is passed on even without `?.` here. When broken, the key is
    // not evaluated either.
    const broken = self === brokenOff || (optional && isNothing(self))
    return { self, value: broken ? brokenOff : readMember(self, key(scope)) }
  }
  return {
    get: scope => read(scope).value,
    set: (scope, value) => writeMember(owner.get(scope), key(scope), value),
    call: (scope, values, optionalCall) => {
      const { self, value } = read(scope)
      return callUnlessBroken(value, self, optionalCall, () => values(scope))
    },
  }
}

function call(callee: Expression, values: Run<unknown[]>, optional: boolean): Expression {
  // The result has neither `set` nor `call`, so in `f()()` the second call gets no owner.
  return {
    get: scope =>
      callee.call
        ? callee.call(scope, values, optional)
        : callUnlessBroken(callee.get(scope), undefined, optional, () => values(scope)),
  }
}

function callUnlessBroken(callee: unknown, self: unknown, optional: boolean, values: () => unknown[]): unknown {
  const broken = callee === brokenOff || (optional && isNothing(callee))
  // The arguments are computed only when the call takes place. With no value,
  // `value?.a.b.c(value.a.b)` breaks off at `a`, and the argument, which would throw, is never
  // read.
  return broken ? brokenOff : callFunction(callee, self, values())
}

function isNothing(value: unknown): boolean {
  return value === undefined || value === null
}
