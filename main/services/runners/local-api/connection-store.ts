/*
 * Loads and saves the AnythingLLM connection in an encrypted store. Both directions pass through
 * the same normalization, so a stored entry that breaks the rules reads as no connection, while
 * saving such a one throws.
 */
import { isRecord, type JsonRecord, textOf } from '../../json.ts'
import type { EncryptedJsonStore } from '../../stores/encrypted-json-store.ts'
import { assertLoopbackUrl } from './http.ts'

export interface AnythingLlmConnection {
  baseUrl: string
  apiKey: string
}

/** Keeps the address of AnythingLLM and the key that the user made there. */
export class LocalApiRunnerSecretStore {
  private readonly store: EncryptedJsonStore<JsonRecord>

  constructor(store: EncryptedJsonStore<JsonRecord>) {
    this.store = store
  }

  async getAnythingLlm(): Promise<AnythingLlmConnection | undefined> {
    return normalizeAnythingConfig((await this.store.load())?.['anythingllm'])
  }

  async setAnythingLlm(given: AnythingLlmConnection) {
    const anythingllm = normalizeAnythingConfig(given)
    if (!anythingllm) throw new Error('AnythingLLM configuration is invalid.')
    // Only this entry is replaced; whatever else the store holds is carried over.
    await this.store.update((stored) => ({ ...stored, anythingllm }))
  }
}

function normalizeAnythingConfig(value: unknown): AnythingLlmConnection | undefined {
  if (!isRecord(value)) return undefined
  const apiKey = textOf(value['apiKey']).trim()
  if (apiKey.length < 8 || apiKey.length > 400) return undefined
  try {
    const { origin, pathname } = assertLoopbackUrl(textOf(value['baseUrl']).trim())
    return { baseUrl: origin + pathname.replace(/\/+$/, ''), apiKey }
  } catch {
    return undefined
  }
}
