/*
 * Checks which addresses may leave the program, how a screen's public address is built with and
 * without the desktop bridge, and which fetches are relayed through that bridge. Setting
 * `window.quillon` turns a test into a desktop one; it is removed after each test, together with
 * the hash.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { installDesktopFetchPatch } from './fetch-patch.ts'
import { buildPublicAppUrl, currentPublicPageUrl, openExternal } from './outside-links.ts'

const asDesktop = (api: object) => void (window.quillon = { api } as unknown as NonNullable<Window['quillon']>)
afterEach(() => {
  delete window.quillon
  window.location.hash = ''
})

it('opens web and mail addresses, and nothing else', () => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  for (const url of ['mailto:a@b.test', 'https://a.test', 'ftp://a.test', 'javascript:alert(1)', '/here'])
    openExternal(url)
  expect(open.mock.calls.map(([url]) => url)).toEqual(['mailto:a@b.test', 'https://a.test'])
})

it('names the screen as browsers reach it, never on another host', () => {
  expect(buildPublicAppUrl('register')).toBe('https://app.quillon.example/register')
  // As a link, two leading slashes would name a new host. Set as a `pathname`, they stay part of
  // the path.
  expect(new URL(buildPublicAppUrl('//elsewhere.test/x')).host).toBe('app.quillon.example')
  expect(currentPublicPageUrl()).toBe(window.location.href)
  asDesktop({})
  expect(currentPublicPageUrl()).toBe('https://app.quillon.example/')
  window.location.hash = '#/o/acme/w/main?panel=x'
  expect(currentPublicPageUrl()).toBe('https://app.quillon.example/o/acme/w/main?panel=x')
})

it('relays a plain fetch of the cloud, once, and leaves other addresses alone', async () => {
  const direct = vi.fn(async () => new Response('direct'))
  window.fetch = direct
  installDesktopFetchPatch('https://cloud.test')
  installDesktopFetchPatch('https://cloud.test')
  const relayed: string[] = []
  asDesktop({
    fetch() {},
    getBaseUrl: async () => 'http://localhost:3002',
    stream({ path, method }: { path: string; method: string }, handlers: { onEnd(error: string): void }) {
      relayed.push(`${method} ${path}`)
      // The fetches below are awaited without a catch, so this ending has to reach them as an
      // answer and not as a rejection.
      queueMicrotask(() => handlers.onEnd('Quillon session required.'))
      return { abort() {} }
    },
  })
  for (const url of ['https://cloud.test/a?b#c', 'http://localhost:3002/d', '/e', 'data:,x', 'https://other.test/f'])
    await window.fetch(url)
  await window.fetch(new Request('https://cloud.test/g', { method: 'POST', body: 'x' }))
  expect(relayed).toEqual(['GET /a?b', 'GET /d', 'GET /e', 'POST /g'])
  // Of six requests four were relayed; `data:,x` and the one to `other.test` went the direct way.
  expect(direct).toHaveBeenCalledTimes(2)
})
