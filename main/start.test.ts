/*
 * Checks what is decided at start: the build and its data folder, the addresses that count as the
 * program's own, the language, and whether secrets can be encrypted. Each function gets plain
 * values or a small played host.
 */
import { expect, it } from 'vitest'
import { assertDesktopLanguage, normalizeDesktopLanguage, resolveDesktopLanguage } from '../shared/languages.ts'
import { resolveDesktopBuildInfo, resolveDesktopUserDataPath } from './build-info.ts'
import { secretStorage } from './host.ts'
import { isInternalRendererUrl, isPageFile } from './renderer-address.ts'

it('knows which build it is, and keeps the data of a developer apart', () => {
  const host = (isPackaged: boolean) => ({ isPackaged, getVersion: () => '1.2.3' })
  const appId = 'com.quillon.desktop'
  const metadata = { buildChannel: 'local', buildSourceSha: ' 0123456789abcdef ' }
  const sourceSha = '0123456789ab'
  // The commit is trimmed and cut to twelve characters, and a number in its place is left out. An
  // unknown channel such as 'beta' counts as production; an unpackaged build is development
  // whatever the metadata say.
  expect([
    resolveDesktopBuildInfo(host(true), metadata),
    resolveDesktopBuildInfo(host(true), { buildChannel: 'beta', buildSourceSha: 7 }),
    resolveDesktopBuildInfo(host(false), metadata),
  ]).toEqual([
    { channel: 'local', version: '1.2.3', sourceSha, appId: `${appId}.local` },
    { channel: 'production', version: '1.2.3', appId },
    { channel: 'development', version: '1.2.3', sourceSha, appId },
  ])
  expect(resolveDesktopUserDataPath('development', '/data', '/data/quillon')).toBe('/data/quillon-desktop-development')
  expect(resolveDesktopUserDataPath('local', '/data', '/data/quillon')).toBe('/data/quillon')
})

// Query and hash do not matter and `..` is resolved before comparing, but a host in a file address
// does matter. Text that is no address gives false, not an error.
it.each([
  ['file:///app/renderer/index.html?a=1#/login', true],
  ['file:///app/renderer/../renderer/index.html', true],
  ['file:///app/renderer/other.html', false],
  ['file://server/app/renderer/index.html', false],
  ['https://app.test/renderer/index.html', false],
  ['nonsense', false],
])('takes %s for its own page: %s', (url, isOwn) => {
  expect(isInternalRendererUrl(url, { indexPath: '/app/renderer/index.html' })).toBe(isOwn)
})

it('takes every page of the development server for its own, and nothing else', () => {
  // With a development server set, the port has to match and the page on the disk no longer
  // counts.
  const options = { indexPath: '/app/index.html', devUrl: 'http://localhost:5174/' }
  const urls = ['http://localhost:5174/x', 'http://localhost:5175/', 'file:///app/index.html']
  expect(urls.map((url) => isInternalRendererUrl(url, options))).toEqual([true, false, false])
})

// The first name merely begins with two dots and stays inside. `renderer-2` shares the folder's
// spelling but not the folder, and %2F would become a slash that leads out of it.
it.each([
  ['file:///app/renderer/assets/..%20logo.svg?x', true],
  ['file:///app/renderer/../secret', false],
  ['file:///app/renderer-2/secret', false],
  ['file:///app/renderer/..%2Fsecret', false],
  ['file://server/app/renderer/index.html', false],
])('lets the page read %s: %s', (url, isOwn) => expect(isPageFile(url, '/app/renderer')).toBe(isOwn))

it('speaks the first language that it knows', () => {
  expect([' FR-ca', 'en-GB', 'de', '', null].map(normalizeDesktopLanguage)).toEqual([
    'fr',
    'en',
    undefined,
    undefined,
    undefined,
  ])
  // 'de' is not known and the setting is empty, so the third source decides.
  expect(resolveDesktopLanguage({ userLanguage: 'de', settingsLanguage: null, navigatorLanguage: 'fr-FR' })).toBe('fr')
  expect(assertDesktopLanguage('fr')).toBe('fr')
  // Unlike normalizing, asserting takes only the exact code: no capitals, region or spaces.
  for (const value of ['FR', 'fr-FR', ' en', 1]) expect(() => assertDesktopLanguage(value)).toThrow('Invalid language.')
})

it('trusts no secret to a storage whose password everybody knows', async () => {
  const canEncrypt = (isAvailable: boolean, backend: string) =>
    secretStorage({
      isAsyncEncryptionAvailable: async () => isAvailable,
      getSelectedStorageBackend: () => backend,
    } as never).canEncrypt()
  expect(await canEncrypt(true, 'gnome_libsecret')).toBe(true)
  expect(await canEncrypt(false, 'gnome_libsecret')).toBe(false)
  // 'basic_text' rules out encryption on Linux alone, so the expected answer depends on where the
  // test runs.
  expect(await canEncrypt(true, 'basic_text')).toBe(process.platform !== 'linux')
})
