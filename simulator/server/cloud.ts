import { CloudEndpoint } from './cloud/endpoint.ts'
import type { SimulatorServer } from './index.ts'

const modules = import.meta.glob<Record<string, unknown>>(['./cloud/*.ts', '!./cloud/*.test.ts'], { eager: true })

/** Every endpoint that a file in `cloud/` exports, by the last part of its address. */
export const cloudEndpoints: Partial<Record<string, CloudEndpoint>> = Object.fromEntries(
  Object.values(modules)
    .flatMap(module => Object.entries(module))
    .filter((each): each is [string, CloudEndpoint] => each[1] instanceof CloudEndpoint),
)

/** The maker's cloud services, each under the name of its endpoint. They serve whoever has a token or a key. */
export function cloud({ middlewares }: SimulatorServer): void {
  middlewares.use('/cloud', async (request, response, next) => {
    const { pathname } = new URL(request.url ?? '', 'http://cloud')
    const endpoint = cloudEndpoints[pathname.split('/')[1] ?? '']
    if (!endpoint) return next()
    const { authorization, 'x-api-key': key } = request.headers
    if (!endpoint.isPublic && !authorization && !key) return response.writeHead(401).end()
    await endpoint.answer(request, response)
  })
}
