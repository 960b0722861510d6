/*
 * Tries the server's rules on sessions, faults, seeds and routes. The session and fault tests send
 * HTTP through `call` to the one server in `local`, while the others call the functions directly
 * or build a `Cloud` of their own. A fault is ordered by a POST to `/__control/faults` and spent
 * by the next call that matches it, so each order stands right before the call it is meant for.
 */
import { once } from 'node:events'
import type { AddressInfo } from 'node:net'
import express from 'express'
import { expect, it } from 'vitest'
import { SEED_PASSWORD } from '../seed/ids.ts'
import { PROJECTS } from '../seed/plan.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'
import { createApi } from './api.ts'
import { Cloud } from './cloud.ts'
import { SPOILED } from './faults.ts'
import { loadAll } from './load-all.ts'
import { inOrder, sow, type SeedFile } from './seeds.ts'

const local = testCloud()

/**
 * An undefined body is left out of the options altogether, since `fetch` throws on a GET that
 * carries one.
 */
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
  // Node's `fetch` keeps no cookies, so the session cookie is sent by hand.
  const cookie = `quillon_session=${token}`
  // PATCH, because `isTrusted` lets GET and HEAD through without a token.
  const leave = (headers: Record<string, string>) => call('PATCH', '/auth/me', {}, { cookie, ...headers })
  expect((await leave({})).status).toBe(403)
  expect((await leave({ 'x-csrf-token': csrfToken })).status).not.toBe(403)
})

it('goes wrong on request: refuses, loses the answer, answers late, and recovers', async () => {
  await call('POST', '/__control/faults', { path: '/health', kind: 'refuse', status: 503, times: 1 })
  expect((await call('GET', '/health')).status).toBe(503)
  // Without `times` a fault meets one call, so it is used up before the next is ordered.
  await call('POST', '/__control/faults', { path: '/health', kind: 'lose' })
  await expect(call('GET', '/health')).rejects.toThrow()
  await call('POST', '/__control/faults', { path: '/health', kind: 'delay', delayMs: 300 })
  const asked = performance.now()
  expect((await call('GET', '/health')).status).toBe(200)
  // Less than the 300 ms asked for, as timers are not exact.
  expect(performance.now() - asked).toBeGreaterThan(250)
  expect((await call('GET', '/health')).status).toBe(200)
})

// With `newer`, `user` survives as an id and `Ada` for its capital, so `member` alone turns into
// `quite_new`. `blank` keeps the inner list but empties its entry, and `unlist` spares the outer
// list because it changes fields, not the body itself.
it.each([
  ['empty', null],
  ['reshape', {}],
  ['newer', [{ id: 'user', roles: ['quite_new'], name: 'Ada' }]],
  ['blank', [{ id: 'user', roles: [null], name: null }]],
  ['unlist', [{ id: 'user', roles: {}, name: 'Ada' }]],
] as const)('spoils an answer as %s', (kind, spoiled) => {
  expect(SPOILED[kind]([{ id: 'user', roles: ['member'], name: 'Ada' }])).toEqual(spoiled)
})

it('cuts a stream after the asked number of events', async () => {
  const { access_token: token } = await signIn('ada@acme.test')
  const path = `/orgs/acme/workspaces/default/projects/${PROJECTS.relaunch.id}/unlock-next-phase`
  await call('POST', '/__control/faults', { path, kind: 'cut', events: 2 })
  const reader = (await call('POST', path, {}, { authorization: `Bearer ${token}` })).body!.getReader()
  // Declared outside `readOn`, so what came before the break can still be counted.
  let heard = ''
  const readOn = async () => {
    for (let part = await reader.read(); !part.done; part = await reader.read())
      heard += new TextDecoder().decode(part.value)
  }
  // The socket ends without the closing chunk, so reading fails instead of reporting `done`.
  await expect(readOn()).rejects.toThrow()
  expect(heard.match(/^event: /gm)).toHaveLength(2)
})

it('sows each seed after those that it needs, and names a need that nobody can meet', () => {
  const names = (needs: Record<string, string[]>) => {
    const files = Object.entries(needs).map(([name, own]): [string, SeedFile] => [name, { needs: own }])
    const seeds = new Map(files)
    // A seed carries no name, so it is found again by identity: `inOrder` has to return the very
    // objects it was given.
    return inOrder(seeds).map((seed) => files.find(([, file]) => file === seed)![0])
  }
  expect(names({ a: ['c'], b: [], c: ['b'] })).toEqual(['b', 'c', 'a'])
  expect(() => names({ a: ['gone'] })).toThrow('"a" needs "gone"')
  expect(() => names({ a: ['b'], b: ['a'] })).toThrow('a > b > a')
})

it('sows the same rows whatever the names of the seeds', async () => {
  const files = [...(await loadAll<SeedFile>('seed'))]
  const sown = (order: typeof files) => {
    const cloud = new Cloud()
    sow(cloud, inOrder(new Map(order)), 'workspace')
    return cloud.counts()
  }
  // Compares the number of rows of each kind; the order in which tables came up doesn't matter to
  // `toEqual`.
  expect(sown(files.toReversed())).toEqual(sown(files))
})

it('finds a route that names its path before one with a parameter, in whatever order they were written', async () => {
  const api = createApi(new Cloud())
  // Written first, this route would also take `latest` if `router` did not sort: its rank is
  // `001`, that of the literal path `000`.
  api.public.get('/things/:id', () => 'any')
  api.public.get('/things/latest', () => 'latest')
  const http = express().use(api.router()).listen(0, '127.0.0.1')
  await once(http, 'listening')
  const ask = async (thing: string) =>
    (await fetch(`http://127.0.0.1:${(http.address() as AddressInfo).port}/things/${thing}`)).json()
  expect([await ask('latest'), await ask('7')]).toEqual(['latest', 'any'])
  http.close()
})
