/*
 * Runs the service with the real electron-updater against a small HTTP server on this machine.
 * serve() announces a version, builds an updater in a temporary folder and puts a service on top
 * of it. The tests then compare the service's answers with the snapshots collected in `seen` and
 * the feed requests counted in `checks`. The server runs for the whole file, while both records
 * start empty for each test.
 */
import { createHash } from 'node:crypto'
import { mkdtempSync, writeFileSync } from 'node:fs'
import { createServer } from 'node:http'
import { createRequire } from 'node:module'
import type { AddressInfo } from 'node:net'
import os from 'node:os'
import path from 'node:path'
import type { AppUpdater } from 'electron-updater'
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import type { DesktopUpdateSnapshot } from '../../../shared/bridge/updates.ts'
import { DesktopUpdateService, resolveDesktopUpdateChannel } from './update-service.ts'

/* The real updater outside Electron: the AppImage one, since it needs no native part, with a plain HTTP client. */
const load = createRequire(import.meta.url)
const { AppImageUpdater } = load('electron-updater') as { AppImageUpdater: new (...input: unknown[]) => AppUpdater }
const { NodeHttpExecutor } = load('builder-util') as { NodeHttpExecutor: new () => Executor }
const { configureRequestOptions, configureRequestUrl } = load('builder-util-runtime') as Record<string, Configure>
type Configure = (...input: unknown[]) => void
interface Executor {
  doDownload(request: object, options: object, redirects: number): void
}
interface DownloadOptions {
  headers: object
  cancellationToken: {
    createPromise(work: (done: Configure, fail: Configure, onCancel: Configure) => void): Promise<void>
  }
}
/**
 * Downloads over Node's own HTTP client, as there is no Electron here to provide one.
 */
class PlainExecutor extends NodeHttpExecutor {
  download(url: URL, destination: string, options: DownloadOptions) {
    // The token makes the promise, so that cancelling it can also stop the request.
    return options.cancellationToken.createPromise((done, fail, onCancel) => {
      const request = { headers: options.headers }
      configureRequestUrl!(url, request)
      configureRequestOptions!(request)
      // Turns the callback into the promise's outcome; the result is the path of the downloaded
      // file.
      const callback = (error: unknown) => (error ? fail(error) : done(destination))
      this.doDownload(request, { destination, options, onCancel, callback, responseHandler: null }, 0)
    })
  }
}

/**
 * A body of the same length filled with 8 differs in nothing but its content, so only the checksum
 * can tell them apart.
 */
const RELEASE = Buffer.alloc(200_000, 7)
let offer: { version: string; body: Buffer }
let checks = 0
const feed = createServer((request, response) => {
  // The default channel and 'latest-x64' both ask for a path that begins this way. Any other path
  // gets the release itself and is not counted as a check.
  if (!request.url?.startsWith('/latest')) return response.end(offer.body)
  checks++
  // Taken from RELEASE, not from the body on offer, so a test can serve something else than was
  // announced.
  const sha512 = createHash('sha512').update(RELEASE).digest('base64')
  // The four spaces put these keys level with `url`, which follows the list's dash; otherwise the
  // YAML would not read as one entry.
  const file = `url: app.AppImage\n    sha512: ${sha512}\n    size: ${RELEASE.length}`
  response.end(`version: ${offer.version}\nfiles:\n  - ${file}\npath: app.AppImage\nsha512: ${sha512}\n`)
})
// Port 0 lets the system pick a free one. serve() asks for its number, so the server has to listen
// first.
beforeAll(() => new Promise<void>((done) => feed.listen(0, '127.0.0.1', done)))
afterAll(() => {
  // Connections kept alive would hold up the close.
  feed.closeAllConnections()
  feed.close()
})

let updater: AppUpdater
let seen: DesktopUpdateSnapshot[]
function serve(version: string, body = RELEASE, arch = 'arm64') {
  offer = { version, body }
  const folder = mkdtempSync(path.join(os.tmpdir(), 'quillon-updates-'))
  writeFileSync(path.join(folder, 'app.yml'), 'updaterCacheDirName: x\n')
  // Without APPIMAGE in the environment this updater takes itself for inactive and asks no feed.
  vi.stubEnv('APPIMAGE', path.join(folder, 'Quillon.AppImage'))
  updater = new AppImageUpdater(null, {
    version: '1.0.0',
    name: 'quillon',
    isPackaged: true,
    appUpdateConfigPath: path.join(folder, 'app.yml'),
    userDataPath: folder,
    baseCachePath: folder,
    whenReady: async () => {},
    onQuit() {},
  })
  // Set before the first check. Without differential download the whole file is fetched, which is
  // all that this server can offer.
  Object.assign(updater, { httpExecutor: new PlainExecutor(), logger: null, disableDifferentialDownload: true })
  // The platform is given as 'darwin' whatever runs the test, since the service supports no other.
  const updates = new DesktopUpdateService({
    app: { isPackaged: true, getVersion: () => '1.0.0' },
    loadUpdater: async () => updater,
    platform: 'darwin',
    arch,
    feedUrl: `http://127.0.0.1:${(feed.address() as AddressInfo).port}`,
  })
  updates.onSnapshot((snapshot) => seen.push(snapshot))
  return updates
}
beforeEach(() => {
  seen = []
  checks = 0
})

it('offers a newer version, fetches it when asked to, and installs only then', async () => {
  const updates = serve('2.0.0')
  await expect(updates.download()).rejects.toThrow('No desktop update is ready to download.')
  const [first, second] = await Promise.all([updates.check(), updates.check()])
  // Both calls share one check, so the feed was asked once.
  expect([first, checks]).toEqual([second, 1])
  expect(first).toMatchObject({ status: 'available', availableVersion: '2.0.0', currentVersion: '1.0.0' })
  await expect(updates.install()).rejects.toThrow('Desktop update is not ready to install.')
  expect(await updates.download()).toMatchObject({ status: 'downloaded', availableVersion: '2.0.0' })
  // Drops repeats in a row: 'checking' is set by the service and again by the updater's event, and
  // each progress report sets 'downloading'.
  expect(seen.map(({ status }) => status).filter((status, at, all) => status !== all[at - 1])).toEqual([
    'checking',
    'available',
    'downloading',
    'downloaded',
  ])
  await updates.check()
  expect(checks).toBe(1)
  // The real call would try to install and quit.
  const install = vi.spyOn(updater, 'quitAndInstall').mockImplementation(() => {})
  await updates.install()
  expect(install).toHaveBeenCalledWith(false, true)
})

it('refuses a release that is not what the feed announced, and can try again', async () => {
  const updates = serve('2.0.0', Buffer.alloc(RELEASE.length, 8))
  await updates.check()
  const refused = await updates.download()
  expect(refused).toMatchObject({ status: 'error', availableVersion: '2.0.0' })
  expect(refused.error).toContain('checksum mismatch')
  // No new check is needed: the updater still knows the release, and the status 'error' allows
  // another download.
  offer.body = RELEASE
  expect((await updates.download()).status).toBe('downloaded')
})

// Only x64 names a channel, which by itself would permit older versions, so both ways are tried.
it.each(['arm64', 'x64'])('ignores an older version on %s', async (arch) => {
  expect((await serve('0.9.0', RELEASE, arch).check()).status).toBe('not-available')
  expect(updater.channel).toBe(resolveDesktopUpdateChannel('darwin', arch) ?? null)
})

it('asks again only after a while, and keeps a feed that fails to itself', async () => {
  const updates = serve('1.0.0')
  // Only the clock and the interval are played; the exchange with the server takes real time.
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] })
  try {
    // Before start() there is no timer, so even a check that was never made is not due.
    await updates.checkIfStale()
    expect(checks).toBe(0)
    updates.start()
    updates.start()
    await vi.waitFor(() => expect(updates.snapshot().status).toBe('not-available'), 5000)
    // Ten minutes are below the limit of fifteen; the next ten make twenty, and the feed is asked
    // a second time.
    vi.setSystemTime(Date.now() + 10 * 60_000)
    await updates.checkIfStale()
    expect(checks).toBe(1)
    vi.setSystemTime(Date.now() + 10 * 60_000)
    await updates.checkIfStale()
    expect(checks).toBe(2)
    vi.spyOn(updater, 'checkForUpdates').mockRejectedValue(new Error('no network'))
    vi.advanceTimersByTime(2 * 60 * 60_000)
    await vi.waitFor(() => expect(updates.snapshot()).toMatchObject({ status: 'error', error: 'no network' }), 5000)
  } finally {
    // Comes before the real timers return, so that the played clearInterval ends the played
    // interval.
    updates.dispose()
    vi.useRealTimers()
  }
})

it.each([
  [false, 'darwin'],
  [true, 'linux'],
  [true, 'win32'],
])('never touches the updater where it cannot work (packaged: %s, %s)', async (isPackaged, platform) => {
  const loadUpdater = vi.fn()
  const updates = new DesktopUpdateService({ app: { isPackaged, getVersion: () => '1' }, loadUpdater, platform })
  updates.start()
  expect([await updates.check(), await updates.download()].map(({ status }) => status)).toEqual([
    'unsupported',
    'unsupported',
  ])
  // Not even loaded: start, check and download all stop at isSupported().
  expect(loadUpdater).not.toHaveBeenCalled()
})
