/*
 * Runs a short-lived JSON-RPC server on loopback and remembers whether its one tool was called.
 * Each start has its own token and flag. A request must pass the checks of address, token and body
 * in `answer` before `resultOf` can raise the flag, and `send` writes the outcome. The caller
 * passes `integration` on, reads `wasToolCalled` after the run and has to call `close`.
 */
import { randomBytes } from 'node:crypto'
import { once } from 'node:events'
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import { recordOf } from '../../json.ts'
import type { LmStudioMcpIntegration } from '../policy/plan.ts'

const TOOL = 'quillon_policy_probe'
const MAX_BODY_BYTES = 64 * 1024

export interface LmStudioPolicyProbeServer {
  /** What LM Studio is told about this server. */
  integration: LmStudioMcpIntegration
  wasToolCalled: () => boolean
  close: () => Promise<void>
}

/** A tool server with one harmless tool, for one question: does the model really call what it is handed? */
export async function startLmStudioPolicyProbeServer(): Promise<LmStudioPolicyProbeServer> {
  // The 24 random bytes become 32 characters. The value includes the scheme, because it is
  // compared with the whole header.
  const authorization = `Bearer ${randomBytes(24).toString('base64url')}`
  let isToolCalled = false
  const server = createServer((request, response) => {
    void answer(request, authorization, () => (isToolCalled = true)).then(({ status, body }) =>
      send(response, status, body),
    )
  })
  // Port 0 lets the system pick a free port, so several servers can run at once. The real port is
  // known only after `listening`; if binding fails, `once` rejects.
  server.listen(0, '127.0.0.1')
  await once(server, 'listening')
  const address = server.address()
  if (typeof address !== 'object' || !address) {
    server.close()
    throw new Error('LM Studio policy probe server did not bind to loopback.')
  }
  return {
    integration: {
      serverLabel: TOOL,
      serverUrl: `http://127.0.0.1:${address.port}/mcp`,
      allowedTools: [TOOL],
      authorization,
    },
    wasToolCalled: () => isToolCalled,
    async close() {
      // A server that is closed or closing no longer listens, so a second call returns at once and
      // does not wait for an event that may have passed.
      if (!server.listening) return
      // The wait is set up before closing, so the event cannot be missed. Open keep-alive
      // connections would hold it back, which is why they are cut off.
      const closed = once(server, 'close')
      server.close()
      server.closeAllConnections()
      await closed
    },
  }
}

interface Answer {
  status: number
  body?: unknown
}

async function answer(request: IncomingMessage, authorization: string, onToolCall: () => void): Promise<Answer> {
  // The whole request target is compared, so `/mcp?x=1` is not found.
  if (request.method !== 'POST' || request.url !== '/mcp') return { status: 404, body: { error: 'not_found' } }
  if (request.headers.authorization !== authorization) return { status: 401, body: { error: 'unauthorized' } }
  // Broken JSON, a body over the limit and a wrong message shape all end as undefined. The error
  // carries a null id, since no valid one was read.
  const message = await readMessage(request).catch(() => undefined)
  if (!message) {
    const error = { code: -32700, message: 'Invalid JSON-RPC request.' }
    return { status: 400, body: { jsonrpc: '2.0', id: null, error } }
  }
  // A message without an id expects no answer, and its method is not run: such a `tools/call` does
  // not count. An id of null is treated as a request.
  if (message.id === undefined) return { status: 202 }
  const result = resultOf(message, onToolCall)
  // An undefined result means an unknown method or tool. The empty object that answers a ping is
  // truthy and so counts as a result.
  const outcome = result ? { result } : { error: { code: -32601, message: 'Method not found.' } }
  return { status: 200, body: { jsonrpc: '2.0', id: message.id, ...outcome } }
}

function send(response: ServerResponse, status: number, body: unknown) {
  if (body === undefined) response.writeHead(status).end()
  else response.writeHead(status, { 'Content-Type': 'application/json; charset=utf-8' }).end(JSON.stringify(body))
}

interface RpcMessage {
  method: string
  params?: unknown
  id?: string | number | null
}

async function readMessage(request: IncomingMessage): Promise<RpcMessage | undefined> {
  const chunks: Buffer[] = []
  let size = 0
  // Leaving the loop early would by default destroy the request and its connection, and the 400
  // for a body over the limit could not be sent.
  for await (const chunk of request.iterator({ destroyOnReturn: false }) as AsyncIterable<Buffer>) {
    size += chunk.length
    // Checked before the chunk is kept, so no more than the limit is collected. Exactly 65536
    // bytes still pass.
    if (size > MAX_BODY_BYTES) return undefined
    chunks.push(chunk)
  }
  const { jsonrpc, method, id, params } = recordOf(JSON.parse(Buffer.concat(chunks).toString('utf8')))
  const isId = id === undefined || id === null || typeof id === 'string' || typeof id === 'number'
  return jsonrpc === '2.0' && typeof method === 'string' && isId ? { method, params, id } : undefined
}

function resultOf({ method, params }: RpcMessage, onToolCall: () => void): object | undefined {
  switch (method) {
    case 'initialize':
      return {
        protocolVersion: '2025-03-26',
        capabilities: { tools: { listChanged: false } },
        serverInfo: { name: 'quillon-policy-probe', version: '1.0.0' },
      }
    case 'ping':
      return {}
    case 'tools/list': {
      const description = 'Return a fixed inert value proving the temporary Quillon MCP connection.'
      const inputSchema = { type: 'object', properties: {}, additionalProperties: false }
      return { tools: [{ name: TOOL, description, inputSchema }] }
    }
    case 'tools/call':
      if (recordOf(params)['name'] !== TOOL) return undefined
      // Raised only after the name was checked, so a call of another tool proves nothing.
      onToolCall()
      return { content: [{ type: 'text', text: 'QUILLON_POLICY_PROBE_TOOL_OK' }], isError: false }
    default:
      return undefined
  }
}
