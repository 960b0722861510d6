/*
 * Starts small HTTP servers that answer from a table of routes and note each request in one shared
 * list. `serve` may be called several times; every server it starts is remembered, so that `close`
 * ends them together.
 */
import http from 'node:http'
import type { AddressInfo } from 'node:net'

type Reply = object | string | ((body: Record<string, unknown>) => object | Promise<object>)

/** Small stand-ins for the model servers of a computer, and what they were asked. */
export function modelServers() {
  const asked: { route: string; key?: string; body: Record<string, unknown> }[] = []
  const servers: http.Server[] = []

  /** A model server with these routes; a text is an address that it leads on to, `sse` a list of events. */
  async function serve(routes: Record<string, Reply>) {
    const server = http.createServer((request, response) => {
      const chunks: Buffer[] = []
      request
        .on('data', (chunk: Buffer) => chunks.push(chunk))
        .on('end', () => {
          // An empty body, as with a GET, is read as an empty object.
          const body = JSON.parse(Buffer.concat(chunks).toString() || '{}') as Record<string, unknown>
          const key = request.headers.authorization
          asked.push({ route: request.url!, body, ...(key && { key }) })
          // The lookup uses the address exactly as sent, query included, and ignores the method.
          const reply = routes[request.url!]
          if (reply === undefined) return response.writeHead(404).end('nothing here')
          // Status 307 makes the client repeat the same method and body at the new address.
          if (typeof reply === 'string') return response.writeHead(307, { location: reply }).end()
          return void Promise.resolve(typeof reply === 'function' ? reply(body) : reply).then((answer) => {
            // An answer with an `sse` key is streamed event by event and closed with the done
            // marker; any other is sent as JSON.
            if (!('sse' in answer))
              return response.writeHead(200, { 'content-type': 'application/json' }).end(JSON.stringify(answer))
            response.writeHead(200, { 'content-type': 'text/event-stream' })
            for (const event of answer.sse as object[]) response.write(`data: ${JSON.stringify(event)}\n\n`)
            return response.end('data: [DONE]\n\n')
          })
        })
    })
    servers.push(server)
    await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
    return `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  }

  return {
    serve,
    asked,
    close() {
      for (const server of servers) server.close().closeAllConnections()
    },
  }
}
