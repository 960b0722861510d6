/*
 * Runs the settings store against real files, and the address functions on their own. Before each
 * test `file` names a path in a new temporary folder where nothing exists yet. `write` puts down
 * what an earlier run could have left, and `read` shows what the store made of it. Each store is
 * given its default address, which decides whether a developer address in the file is replaced.
 */
import { existsSync, mkdtempSync, readFileSync, writeFileSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { beforeEach, describe, expect, it } from 'vitest'
import { CLOUD_API_URL } from '../../../shared/addresses.ts'
import { isStaleDesktopDevApiUrl, normalizeApiUrl, resolveDefaultApiUrl } from './api-url.ts'
import { DesktopSettingsStore } from './settings-store.ts'

let file: string
beforeEach(() => {
  file = path.join(mkdtempSync(path.join(os.tmpdir(), 'quillon-settings-')), 'settings.json')
})
const write = (value: unknown) => writeFileSync(file, JSON.stringify(value))
const read = () => JSON.parse(readFileSync(file, 'utf8')) as Record<string, unknown>
const API = 'https://api.acme.test'

describe('the settings', () => {
  it('are complete without a file, and reading makes none', async () => {
    expect(await new DesktopSettingsStore(file, API).load()).toEqual({
      apiUrl: API,
      language: null,
      selectedWorkspace: null,
      desktopHostId: expect.stringMatching(/^desktop_[0-9a-f]{32}$/) as string,
      localRunnerModelShares: {},
      localRunnerInventoryClocks: {},
      lastUserId: null,
    })
    // Nothing differed from the defaults, so `loadRepaired` had no reason to save.
    expect(existsSync(file)).toBe(false)
  })

  it('replace what cannot be used, and keep what they do not know', async () => {
    // Each bad entry fails for its own reason: a space in a workspace key, a string instead of a
    // list, a repeated pair, an unknown provider, a model id with a leading dash, and clocks with
    // a zero revision, a fraction or no date.
    write({
      later: { kept: true },
      desktopHostId: 'abc',
      apiUrl: 17,
      language: ['fr'],
      selectedWorkspace: 'ws',
      localRunnerModelShares: {
        'a b': [],
        none: 'x',
        ws: [
          { provider: 'codex', value: 'm', extra: 1 },
          { provider: 'codex', value: 'm' },
          { provider: 'unknown', value: 'm' },
          { provider: 'claude', value: '-m' },
        ],
      },
      localRunnerInventoryClocks: {
        a: { revision: 0, issuedAt: '2026-01-01' },
        b: { revision: 1.5, issuedAt: '2026-01-01' },
        c: { revision: 2, issuedAt: 'soon' },
        d: { revision: 2, issuedAt: '2026-01-01' },
      },
    })
    const settings = await new DesktopSettingsStore(file, API).load()
    expect(settings).toMatchObject({
      apiUrl: API,
      language: null,
      selectedWorkspace: null,
      localRunnerModelShares: { ws: [{ provider: 'codex', value: 'm' }] },
      localRunnerInventoryClocks: { d: { revision: 2, issuedAt: '2026-01-01T00:00:00.000Z' } },
    })
    // Loading also writes the repaired settings back. Without that, the host id that replaced
    // `abc` would be a different one after the next start.
    expect(read()).toEqual(settings)
    expect(read()['later']).toEqual({ kept: true })
  })

  it('lead an installed program away from a developer address, and leave a developer alone', async () => {
    write({ apiUrl: 'http://127.0.0.1:3002/' })
    // The default is a developer address too, so the stored one stays, down to its trailing slash:
    // the comparison normalizes, the stored value does not change. The second store therefore
    // meets the same address and replaces it.
    expect((await new DesktopSettingsStore(file, 'http://localhost:3002').load()).apiUrl).toBe('http://127.0.0.1:3002/')
    expect((await new DesktopSettingsStore(file, CLOUD_API_URL).load()).apiUrl).toBe(CLOUD_API_URL)
  })

  it('name the file that cannot be parsed, and leave it alone', async () => {
    writeFileSync(file, '{"apiUrl": ')
    const store = new DesktopSettingsStore(file, API)
    await expect(store.load()).rejects.toThrow(file)
    // An update loads before it saves, so it fails before it could overwrite the damaged file.
    await expect(store.setLanguage('fr')).rejects.toThrow(file)
    expect(readFileSync(file, 'utf8')).toBe('{"apiUrl": ')
  })

  it('number the inventories of each workspace, later ones always later', async () => {
    const future = new Date(Date.now() + 60_000).toISOString()
    write({ localRunnerInventoryClocks: { ws: { revision: 4, issuedAt: future } } })
    const store = new DesktopSettingsStore(file, API)
    // Both calls start before either has ended. The store's queue runs each load, change and save
    // as one step; otherwise both could read revision 4 and both answer 5.
    const issued = await Promise.all([store.issueLocalRunnerInventory('ws'), store.issueLocalRunnerInventory('ws')])
    expect(issued.map(({ revision }) => revision)).toEqual([5, 6])
    // The stored time lies a minute ahead of the clock, so each new time is the previous one plus
    // a millisecond.
    expect(issued.map(({ issuedAt }) => Date.parse(issuedAt) - Date.parse(future))).toEqual([1, 2])
    // The largest safe integer survives the repair, but `nextClock` refuses to count past it. The
    // failure neither blocks the queue nor touches other workspaces: `other` has no clock yet and
    // starts at 1.
    write({ localRunnerInventoryClocks: { ws: { revision: Number.MAX_SAFE_INTEGER, issuedAt: future } } })
    await expect(store.issueLocalRunnerInventory('ws')).rejects.toThrow('exhausted')
    expect((await store.issueLocalRunnerInventory('other')).revision).toBe(1)
  })
})

it('writes cloud addresses in one form', () => {
  // URL parsing lowers the case of scheme and host and drops 443 as the default port of https; the
  // function itself removes the trailing slashes, query and hash.
  expect(normalizeApiUrl('HTTPS://API.Acme.test:443/api///?a=1#b')).toBe('https://api.acme.test/api')
  // Blank input takes `DEFAULT_API_URL`, which is computed when the module loads. This holds only
  // while the environment of the test run names no other cloud and does not mark development.
  expect(normalizeApiUrl(' ')).toBe(CLOUD_API_URL)
  expect(() => normalizeApiUrl('acme')).toThrow()
  expect(
    ['http://localhost:3001', 'http://127.0.0.1:3002/', ' http://localhost:3002 '].map(isStaleDesktopDevApiUrl),
  ).toEqual([true, true, true])
  // The first three differ from a stale address in port, scheme or path alone. The last is no URL
  // and is compared as plain text instead of throwing.
  const others = ['http://localhost:3003', 'https://localhost:3002', 'http://localhost:3002/api', 'nonsense']
  expect(others.map(isStaleDesktopDevApiUrl)).toEqual([false, false, false, false])
})

it('finds the default cloud in the environment', () => {
  // A blank variable counts as unset, so the second name is used, trimmed. The dev server's
  // address only signals development and is not itself the result.
  const cases: [Record<string, string>, string][] = [
    [{}, CLOUD_API_URL],
    [{ QUILLON_DESKTOP_API_URL: ' ', QUILLON_CLOUD_URL: ' https://a.test ' }, 'https://a.test'],
    [{ NODE_ENV: 'development' }, 'http://localhost:3002'],
    [{ QUILLON_DEV_SERVER_URL: 'http://localhost:5174' }, 'http://localhost:3002'],
  ]
  for (const [env, url] of cases) expect(resolveDefaultApiUrl(env)).toBe(url)
})
