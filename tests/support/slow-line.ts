import { createServer, request as send } from 'node:http'
import type { AddressInfo } from 'node:net'

/** A line to the cloud on which every call takes a while, and that notes what went over it. */
export async function startSlowLine(cloudUrl: string, delayMs: number) {
  const calls: string[] = []
  const server = createServer((request, response) => {
    calls.push(`${request.method} ${request.url}`)
    const { method, headers } = request
    const relayed = send(new URL(request.url ?? '/', cloudUrl), { method, headers }, (answer) => {
      setTimeout(() => {
        response.writeHead(answer.statusCode ?? 502, answer.headers)
        answer.pipe(response)
      }, delayMs)
    })
    relayed.on('error', () => response.destroy())
    request.pipe(relayed)
  })
  await new Promise<void>((done) => void server.listen(0, '127.0.0.1', done))
  return {
    url: `http://localhost:${(server.address() as AddressInfo).port}`,
    calls,
    close() {
      server.close()
      server.closeAllConnections()
    },
  }
}
