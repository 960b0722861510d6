import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'

type Answer = (request: IncomingMessage, response: ServerResponse) => unknown

/** A cloud that lets everybody in and otherwise answers as a test wants it to. */
export async function startSmallCloud(answer: Answer) {
  const server = createServer((request, response) => {
    if (request.url !== '/auth/login' && request.url !== '/auth/me') return answer(request, response)
    const user = { id: 'u', email: 'u@acme.test', name: 'U' }
    response.setHeader('content-type', 'application/json').end(JSON.stringify({ access_token: 't', user }))
  })
  await new Promise<void>((done) => server.listen(0, '127.0.0.1', done))
  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    close() {
      server.closeAllConnections()
      server.close()
    },
  }
}
