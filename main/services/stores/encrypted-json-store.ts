import { readFile, rm, truncate } from 'node:fs/promises'
import { Queue, toFileText, warnUnsaved, writeWhole } from './files.ts'

/** The operating system's secret storage, as far as the stores use it. */
export interface SecretStorage {
  canEncrypt(): Promise<boolean>
  encrypt(text: string): Promise<Buffer>
  decrypt(bytes: Buffer): Promise<string>
}

interface EncryptedJsonEnvelope {
  version: 1
  encoding: 'safeStorage' | 'plain-base64'
  payload: string
}

const OWNER_ONLY = 0o600

/**
 * One JSON value that reaches the disk only encrypted. While the secret storage cannot encrypt, the value lives in
 * memory and the file is gone.
 */
export class EncryptedJsonStore<Value> {
  private readonly queue = new Queue()
  private readonly filePath: string
  private readonly storage: SecretStorage
  private inMemory: { value: Value } | undefined
  /** The last payload that was decrypted: each cloud call asks for the session, and the key may live in a keyring. */
  private opened = { payload: '', text: '' }

  constructor(filePath: string, storage: SecretStorage) {
    this.filePath = filePath
    this.storage = storage
  }

  async load(): Promise<Value | null> {
    await this.queue.idle()
    const { value, isPlain } = await this.readFile()
    if (isPlain && (await this.storage.canEncrypt()))
      await this.update((current) => current ?? undefined).catch(warnUnsaved)
    return value
  }

  async read(): Promise<Value | null> {
    return (await this.readFile()).value
  }

  save(value: Value): Promise<void> {
    return this.queue.run(() => this.write(value))
  }

  clear(): Promise<void> {
    return this.queue.run(() => this.remove())
  }

  /**
   * The mutator answers with a value to store, null to delete, or nothing to leave things as they are. A value that the
   * disk does not take counts all the same until the program ends.
   */
  update(mutator: (value: Value | null) => Value | null | undefined): Promise<Value | null> {
    return this.queue.run(async () => {
      const current = await this.read()
      const next = mutator(current)
      if (next === undefined) return current
      if (next === null) {
        await this.remove()
        return next
      }
      try {
        await this.write(next)
      } catch (error) {
        this.inMemory = { value: next }
        throw error
      }
      return next
    })
  }

  private async write(value: Value) {
    if (!(await this.storage.canEncrypt())) {
      this.inMemory = { value }
      await this.erase()
      return
    }
    const payload = (await this.storage.encrypt(JSON.stringify(value))).toString('base64')
    const envelope: EncryptedJsonEnvelope = { version: 1, encoding: 'safeStorage', payload }
    await writeWhole(this.filePath, toFileText(envelope), OWNER_ONLY)
    this.inMemory = undefined
  }

  private async remove() {
    this.inMemory = undefined
    await this.erase()
  }

  /** A folder that takes no changes may still let its files be emptied. */
  private async erase() {
    await rm(this.filePath, { force: true }).catch(() => truncate(this.filePath))
  }

  /** Whatever cannot be read or decrypted counts as no stored value. */
  private async readFile(): Promise<{ value: Value | null; isPlain: boolean }> {
    if (this.inMemory) return { value: this.inMemory.value, isPlain: false }
    try {
      const { version, encoding, payload } = JSON.parse(await readFile(this.filePath, 'utf8')) as EncryptedJsonEnvelope
      if ((version as number) !== 1) throw new Error('unknown version')
      const bytes = Buffer.from(payload, 'base64')
      const isPlain = encoding === 'plain-base64'
      if (!isPlain && encoding !== 'safeStorage') throw new Error('unknown encoding')
      if (!isPlain && payload !== this.opened.payload)
        this.opened = { payload, text: await this.storage.decrypt(bytes) }
      const text = isPlain ? bytes.toString('utf8') : this.opened.text
      return { value: JSON.parse(text) as Value, isPlain }
    } catch {
      return { value: null, isPlain: false }
    }
  }
}

export function redactSecret(secret: string | null | undefined): string | null {
  if (!secret) return null
  return secret.length <= 8 ? '***' : `${secret.slice(0, 4)}...${secret.slice(-4)}`
}
