import type * as Electron from 'electron'
import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto'
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { app } from './app.ts'

const IV_BYTES = 12
const TAG_BYTES = 16

/** A random key in a file that only its owner can read; made at the first use. */
function key(): Buffer {
  const file = path.join(app.getPath('userData'), 'secret-storage.key')
  try {
    return readFileSync(file)
  } catch {
    mkdirSync(path.dirname(file), { recursive: true })
    writeFileSync(file, randomBytes(32), { mode: 0o600, flag: 'wx' })
    return readFileSync(file)
  }
}

const backend = () =>
  process.env['QUILLON_RUNTIME_STORAGE'] === 'basic_text' ? ('basic_text' as const) : ('gnome_libsecret' as const)

type Offered = Pick<
  Electron.SafeStorage,
  | 'decryptStringAsync'
  | 'encryptStringAsync'
  | 'getSelectedStorageBackend'
  | 'isAsyncEncryptionAvailable'
  | 'isEncryptionAvailable'
>

export const safeStorage: Offered = {
  getSelectedStorageBackend: backend,
  isEncryptionAvailable: () => true,
  isAsyncEncryptionAvailable: async () => true,
  async encryptStringAsync(text) {
    const iv = randomBytes(IV_BYTES)
    const cipher = createCipheriv('aes-256-gcm', key(), iv)
    const body = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()])
    return Buffer.concat([iv, cipher.getAuthTag(), body])
  },
  async decryptStringAsync(bytes) {
    const decipher = createDecipheriv('aes-256-gcm', key(), bytes.subarray(0, IV_BYTES))
    decipher.setAuthTag(bytes.subarray(IV_BYTES, IV_BYTES + TAG_BYTES))
    const body = bytes.subarray(IV_BYTES + TAG_BYTES)
    return { result: Buffer.concat([decipher.update(body), decipher.final()]).toString('utf8'), shouldReEncrypt: false }
  },
}
