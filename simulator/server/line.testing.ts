import { type AddressInfo, connect, createServer, type Socket } from 'node:net'

type Direction = 'up' | 'down'

/** For tests: passes connections on to a port, and cuts them in the middle of what travels. */
export async function startLine(target: number) {
  const ends = new Set<Socket>()
  const left = { up: Number.POSITIVE_INFINITY, down: Number.POSITIVE_INFINITY }
  const cut = () => {
    for (const end of ends) end.destroy()
    ends.clear()
  }
  const pass = (from: Socket, to: Socket, direction: Direction) => {
    ends.add(from)
    from.on('error', () => {})
    from.on('close', () => to.end())
    from.on('data', (data: Buffer) => {
      const passing = data.subarray(0, left[direction])
      left[direction] -= data.length
      if (left[direction] >= 0) to.write(passing)
      else {
        left[direction] = Number.POSITIVE_INFINITY
        to.write(passing, cut)
      }
    })
  }
  const server = createServer(near => {
    const far = connect(target, 'localhost')
    pass(near, far, 'up')
    pass(far, near, 'down')
  })
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
  return {
    port: (server.address() as AddressInfo).port,
    /** Cuts every connection once so many more bytes have passed in that direction. */
    cutAfter(bytes: number, direction: Direction) {
      left[direction] = bytes
    },
    close() {
      cut()
      server.close()
    },
  }
}
