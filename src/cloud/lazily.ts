/**
 * Functions of a module that loads when the first of them is called. Each gets the first argument from here.
 *
 *     const request = lazily(() => import('./requests.ts'), api)
 *     const isBlacklisted = request('isBlacklisted')
 *     await isBlacklisted(imei)
 */
export function lazily<First, Functions>(load: () => Promise<Functions>, first: First) {
  return <Name extends keyof Functions>(name: Name): Later<First, Functions[Name]> =>
    (async (...data: unknown[]) => {
      const operation = (await load())[name] as (first: First, ...data: unknown[]) => unknown
      return operation(first, ...data)
    }) as Later<First, Functions[Name]>
}

type Later<First, Operation> = Operation extends (first: First, ...data: infer Data) => infer Answer
  ? (...data: Data) => Promise<Awaited<Answer>>
  : never
