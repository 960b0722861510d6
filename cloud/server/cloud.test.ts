import { expect, it } from 'vitest'
import { SEED_PASSWORD } from '../seed/ids.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'

const local = testCloud()

const call = (method: string, path: string, body?: unknown, headers: Record<string, string> = {}) =>
  fetch(`${local.server.url}${path}`, {
    method,
    headers: { 'content-type': 'application/json', ...headers },
    ...(body === undefined ? {} : { body: JSON.stringify(body) }),
  })
const signIn = async (email: string) => {
  const reply = await call('POST', '/auth/login', { email, password: SEED_PASSWORD })
  return (await reply.json()) as { access_token: string; csrfToken: string }
}

it('lets nobody in without a session, and a cookie changes nothing without its CSRF token', async () => {
  expect((await call('POST', '/auth/login', { email: 'ada@acme.test', password: 'wrong' })).status).toBe(401)
  expect((await call('GET', '/organizations')).status).toBe(401)
  const { access_token: token, csrfToken } = await signIn('ada@acme.test')
  expect((await call('GET', '/organizations', undefined, { authorization: `Bearer ${token}` })).status).toBe(200)
  const cookie = `quillon_session=${token}`
  const leave = (headers: Record<string, string>) => call('PATCH', '/auth/me', {}, { cookie, ...headers })
  expect((await leave({})).status).toBe(403)
  expect((await leave({ 'x-csrf-token': csrfToken })).status).not.toBe(403)
})

it('goes wrong on request: refuses, loses the answer, and recovers', async () => {
  await call('POST', '/__control/faults', { path: '/health', kind: 'refuse', status: 503, times: 1 })
  expect((await call('GET', '/health')).status).toBe(503)
  await call('POST', '/__control/faults', { path: '/health', kind: 'lose' })
  await expect(call('GET', '/health')).rejects.toThrow()
  expect((await call('GET', '/health')).status).toBe(200)
})
