/*
 * Starts two probe servers and talks to them over real HTTP on loopback. The order of the steps
 * matters: the call flag does not go back to false, so all requests that must leave it alone come
 * before the one valid call.
 */
import { expect, it } from 'vitest'
import { startLmStudioPolicyProbeServer } from './lmstudio-probe-server.ts'

it('answers only its own token on its own address, and knows whether its tool was called', async () => {
  const [server, other] = await Promise.all([startLmStudioPolicyProbeServer(), startLmStudioPolicyProbeServer()])
  const { serverUrl, authorization, allowedTools } = server.integration
  const send = async (body: string, token = authorization, url = serverUrl) => {
    const response = await fetch(url, { method: 'POST', headers: { authorization: token }, body })
    return [response.status, await response.text()] as const
  }
  const message = (method: string, more = {}) => JSON.stringify({ jsonrpc: '2.0', id: null, method, ...more })
  const call = message('tools/call', { params: { name: allowedTools[0], arguments: { any: 1 } } })

  // The query string alone makes the address wrong, and 404 rather than 401 shows that the address
  // is checked before the token.
  expect((await send(call, '', `${serverUrl}?x=1`))[0]).toBe(404)
  expect((await send(call, other.integration.authorization))[0]).toBe(401)
  const invalid = '{"jsonrpc":"2.0","id":null,"error":{"code":-32700,"message":"Invalid JSON-RPC request."}}'
  // The last body is a valid ping padded with spaces to 65537 bytes, one over the limit. The same
  // ping at 65536 bytes is accepted below.
  for (const body of ['{', `[${call}]`, message('ping', { id: {} }), message('ping').padEnd(64 * 1024 + 1)])
    expect(await send(body)).toEqual([400, invalid])
  expect(await send(message('ping').padEnd(64 * 1024))).toEqual([200, '{"jsonrpc":"2.0","id":null,"result":{}}'])
  // Without an id the call is a notification: it is accepted, but the tool does not run.
  expect(await send(call.replace('"id":null,', ''))).toEqual([202, ''])
  expect((await send(message('tools/call', { params: { name: 'other' } })))[1]).toContain('-32601')
  expect(server.wasToolCalled()).toBe(false)
  expect((await send(call))[1]).toContain('QUILLON_POLICY_PROBE_TOOL_OK')
  expect([server.wasToolCalled(), other.wasToolCalled()]).toEqual([true, false])

  await Promise.all([server.close(), server.close(), other.close()])
  await expect(fetch(serverUrl)).rejects.toThrow()
})
