/*
 * Checks which sign-in wins when the environment, the settings file and the keychain offer
 * different ones. Each row gives an environment, the text of the settings file and the expected
 * answer, which is tested once as macOS and once as Linux.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { expect, it } from 'vitest'
import { resolveCursorAuthEnv } from './sign-in.ts'

it.each([
  [
    'the key before the token',
    { CURSOR_API_KEY: ' k ', CURSOR_AUTH_TOKEN: 't' },
    '{"authInfo":{"token":"x"}}',
    'env',
    { CURSOR_API_KEY: 'k' },
    [false, false],
  ],
  [
    'the token beside a blank key',
    { CURSOR_API_KEY: ' ', CURSOR_AUTH_TOKEN: ' t ' },
    '',
    'env',
    { CURSOR_AUTH_TOKEN: 't' },
    [false, false],
  ],
  [
    'the file',
    {},
    '{"authInfo":{"authToken":"b","accessToken":" a "}}',
    'cli-config',
    { CURSOR_AUTH_TOKEN: 'a' },
    [true, true],
  ],
  ['a file that only the tool can use', {}, '{"authInfo":{"refreshToken":"r"}}', 'none', {}, [true, true]],
  [
    'the keychain beside a named account',
    {},
    '{"authInfo":{"email":"a@b"}}',
    'keychain',
    { CURSOR_AUTH_TOKEN: 'kept' },
    [true, false],
  ],
  [
    'the keychain beside a list',
    {},
    '{"authInfo":["token"]}',
    'keychain',
    { CURSOR_AUTH_TOKEN: 'kept' },
    [false, false],
  ],
  ['the keychain beside a broken file', {}, '{', 'keychain', { CURSOR_AUTH_TOKEN: 'kept' }, [false, false]],
])('takes %s', async (_, env, file, source, authEnv, [hasCliConfigAuthInfo, hasUsableFileToken]) => {
  const folder = mkdtempSync(path.join(os.tmpdir(), 'quillon-cursor-'))
  writeFileSync(path.join(folder, 'cli-config.json'), file)
  // The keychain has a token in every row, so the rows with another source also show that it comes
  // last. Passing `env` keeps the variables of the real process out.
  const options = { env, configDir: folder, readKeychainToken: async () => 'kept' }
  const expected = { source, authEnv, hasCliConfigAuthInfo, hasUsableFileToken }
  expect(await resolveCursorAuthEnv({ ...options, platform: 'darwin' })).toEqual(expected)
  const elsewhere = await resolveCursorAuthEnv({ ...options, platform: 'linux' })
  // Off macOS the keychain is not asked, so its rows end without a sign-in while the others keep
  // their source.
  expect(elsewhere.source).toBe(source === 'keychain' ? 'none' : source)
  rmSync(folder, { recursive: true })
})
