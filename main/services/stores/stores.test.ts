/*
 * Runs JsonFileStore, removeHalfWritten and EncryptedJsonStore on real files, in a new temporary
 * folder for each test. The rename, rm and truncate that the stores import are mocks that pass on
 * to the real functions until a test makes them refuse. Encryption is played by a reversible byte
 * change with a switch for its availability, so the tests can read what landed on the disk and
 * compare it with what the store answers.
 */
import { mkdtempSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import type { rename, rm, truncate } from 'node:fs/promises'
import os from 'node:os'
import path from 'node:path'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { EncryptedJsonStore, redactSecret, type SecretStorage } from './encrypted-json-store.ts'
import { removeHalfWritten } from './files.ts'
import { JsonFileStore } from './json-file-store.ts'

/** Whoever runs the tests may be allowed everything, so a disk that refuses is played. */
const disk = vi.hoisted(() => ({
  rename: vi.fn<typeof rename>(),
  rm: vi.fn<typeof rm>(),
  truncate: vi.fn<typeof truncate>(),
}))
// The factory is hoisted above the imports, so `disk` has to come from vi.hoisted to exist by
// then. Its three functions go last to win over the originals.
vi.mock('node:fs/promises', async (importOriginal) => ({ ...(await importOriginal<object>()), ...disk }))

let folder: string
let file: string
beforeEach(async () => {
  // The actual module, not the mocked one: a mock that passed on to itself would never end.
  // Setting the implementations anew also ends a lasting refusal from the test before.
  const real = await vi.importActual<typeof import('node:fs/promises')>('node:fs/promises')
  disk.rename.mockImplementation(real.rename)
  disk.rm.mockImplementation(real.rm)
  disk.truncate.mockImplementation(real.truncate)
  folder = mkdtempSync(path.join(os.tmpdir(), 'quillon-stores-'))
  // The folder `below` does not exist yet, so the first write has to create it.
  file = path.join(folder, 'below', 'record.json')
})

describe('JsonFileStore', () => {
  interface Sample {
    a: number
    b?: string | Date
    later?: boolean
  }

  it('lays the file over the defaults, keeps unknown fields and creates nothing by reading', async () => {
    const store = new JsonFileStore<Sample>(file, { a: 1, b: 'default' })
    expect(await store.load()).toEqual({ a: 1, b: 'default' })
    expect(readdirSync(folder)).toEqual([])
    await store.save({ a: 2, later: true })
    // The saved record has no `b`. The patch reads the file over the defaults, so `b` comes back
    // as 'default' and is written out with the rest.
    expect(await store.patch({ a: 3 })).toEqual({ a: 3, b: 'default', later: true })
    expect(readFileSync(file, 'utf8')).toBe('{\n  "a": 3,\n  "b": "default",\n  "later": true\n}\n')
  })

  it('goes on after a failed write, in call order, and leaves no temporary file', async () => {
    const store = new JsonFileStore<{ a: unknown }>(file, { a: 0 })
    const circular: { a?: unknown } = {}
    circular.a = circular
    // None is awaited before the next is asked for, so the order is the queue's doing. The
    // circular value fails in JSON.stringify, before a temporary file is opened.
    const results = await Promise.allSettled([store.save({ a: 1 }), store.save({ a: circular }), store.save({ a: 3 })])
    expect(results.map(({ status }) => status)).toEqual(['fulfilled', 'rejected', 'fulfilled'])
    expect(await store.load()).toEqual({ a: 3 })
    expect(readdirSync(path.dirname(file))).toEqual(['record.json'])
  })

  it('waits on Windows for whoever reads the file at that moment', async () => {
    const platform = vi.spyOn(process, 'platform', 'get').mockReturnValue('win32')
    const store = new JsonFileStore<{ a: number }>(file, { a: 0 })
    const taken = Object.assign(new Error('operation not permitted'), { code: 'EPERM' })
    // Two refusals use up the pauses of 10 and 50 ms; the third try reaches the real rename.
    disk.rename.mockRejectedValueOnce(taken).mockRejectedValueOnce(taken)
    await store.save({ a: 1 })
    platform.mockRestore()
    expect(await store.load()).toEqual({ a: 1 })
  })

  it('removes what killed programs were writing, and nothing of those at work', async () => {
    const id = '2b1f0c1e-5d0a-4b6e-9d2e-0a1b2c3d4e5f'
    // The test relies on no process having the number 4194305. The second name carries the number
    // of this very process, which counts as alive.
    const [dead, own] = [`settings.json.4194305.${id}.tmp`, `settings.json.${process.pid}.${id}.tmp`]
    for (const name of [dead, own, 'notes.tmp']) writeFileSync(path.join(folder, name), '{')
    await removeHalfWritten(folder)
    expect(readdirSync(folder)).toEqual(['notes.tmp', own])
  })

  // Cut-off JSON, JSON that is no record and a record whose `list` is an object each fail in
  // read(), before update() gets to its write.
  it.each(['{"a": ', '', 'null', '[1]', '{"list": {}}'])('never replaces a file that holds %j', async (text) => {
    const broken = path.join(folder, 'broken.json')
    const store = new JsonFileStore(broken, { a: 1, list: [] })
    writeFileSync(broken, text)
    await expect(store.patch({ a: 2 })).rejects.toThrow(broken)
    expect(readFileSync(broken, 'utf8')).toBe(text)
  })
})

describe('EncryptedJsonStore', () => {
  const storage = { available: true }
  // XOR with the same byte undoes itself, so one function serves both ways: 0x73 becomes 0x26, and
  // 0x26 becomes 0x73 again.
  const turn = (bytes: Buffer) => Buffer.from(bytes.map((byte) => byte ^ 0x55))
  const secrets: SecretStorage = {
    canEncrypt: async () => storage.available,
    encrypt: async (text) => turn(Buffer.from(text)),
    async decrypt(bytes) {
      if (!storage.available) throw new Error('no key')
      return turn(bytes).toString()
    },
  }
  // Looks at the file past the store, to see the stored form and not the decrypted value.
  const envelope = () => JSON.parse(readFileSync(file, 'utf8')) as { encoding: string; payload: string }
  beforeEach(() => {
    storage.available = true
  })

  it('writes only ciphertext, for its owner alone', async () => {
    const store = new EncryptedJsonStore<{ token: string }>(file, secrets)
    await store.save({ token: 'secret-token' })
    expect(Buffer.from(envelope().payload, 'base64').toString()).not.toContain('secret')
    // The mask drops the bits for the file type: 0o100600 & 0o777 is 0o600.
    expect(statSync(file).mode & 0o777).toBe(0o600)
    storage.available = false
    // Without the key the answer is null, yet the file stays, so the value is back as soon as the
    // key is.
    expect(await store.load()).toBeNull()
    storage.available = true
    expect(await store.load()).toEqual({ token: 'secret-token' })
  })

  it('keeps the value in memory alone while it cannot encrypt', async () => {
    const store = new EncryptedJsonStore<string>(file, secrets)
    await store.save('old')
    storage.available = false
    await store.save('new')
    // The file with 'old' is gone as well; left there, it would return as the value after a
    // restart.
    expect(readdirSync(path.dirname(file))).toEqual([])
    expect(await store.load()).toBe('new')
    storage.available = true
    await store.update((value) => `${value}er`)
    // A second instance shares no memory with the first, so 'newer' can only come from the file.
    expect(await new EncryptedJsonStore<string>(file, secrets).load()).toBe('newer')
  })

  it('encrypts what an earlier version left readable', async () => {
    const store = new EncryptedJsonStore<string>(file, secrets)
    await store.save('x')
    // The payload is base64 of JSON text, hence the quotes inside the string. Loading it is enough
    // to have the file written again, encrypted.
    writeFileSync(file, JSON.stringify({ version: 1, encoding: 'plain-base64', payload: btoa('"plain"') }))
    expect(await store.load()).toBe('plain')
    expect(envelope().encoding).toBe('safeStorage')
  })

  it('empties a file that cannot be deleted, and fails when that is impossible too', async () => {
    const store = new EncryptedJsonStore<string>(file, secrets)
    await store.save('x')
    const refusal = new Error('EROFS: read-only file system')
    // This refusal lasts for the rest of the test, so both calls of clear() have to fall back on
    // truncating.
    disk.rm.mockRejectedValue(refusal)
    await store.clear()
    // An emptied file counts as no value, not as a broken one.
    expect([readFileSync(file, 'utf8'), await store.load()]).toEqual(['', null])
    await store.save('x')
    disk.truncate.mockRejectedValueOnce(refusal)
    await expect(store.clear()).rejects.toThrow('EROFS')
    expect(await store.load()).toBe('x')
  })

  // Undefined leaves the stored value as it is and answers with it, or with null if there is none;
  // null removes it.
  it('changes what is stored only as the mutator answers', async () => {
    const store = new EncryptedJsonStore<string>(file, secrets)
    expect(await store.update(() => undefined)).toBeNull()
    await store.save('kept')
    expect(await store.update((value) => (value === 'other' ? null : undefined))).toBe('kept')
    expect(await store.update(() => null)).toBeNull()
    expect(await store.load()).toBeNull()
  })
})

it('never shows a whole secret', () => {
  // Four characters from either end would show eight characters whole, so these become stars. Of
  // nine, the 5 in the middle stays hidden.
  expect([null, '', '12345678', '123456789'].map(redactSecret)).toEqual([null, null, '***', '1234...6789'])
})
