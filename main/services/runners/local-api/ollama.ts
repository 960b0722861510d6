/*
 * Asks an Ollama server for its version and installed models, then asks about each model's
 * abilities and turns those that can chat into options. The questions about abilities are limited
 * in number, concurrency and time, and their answers are kept on the instance, so a later
 * discovery asks only about models that are new, changed or were not answered. Only when the
 * server cannot be read is a launcher searched for, to tell an installed Ollama from a missing
 * one.
 */
import type { LocalRunnerModelOption } from '../../../../shared/runners.ts'
import { recordOf, textOf } from '../../json.ts'
import { capabilitiesOf, DEFAULT_URLS, type LocalApiDiscovery } from './discovery.ts'
import { fetchJson, loopbackBase, readableLocalApiError } from './http.ts'
import type { Launchers } from './launchers.ts'
import {
  displayModelName,
  localApiModelNameIsNonGenerative,
  type OllamaTagEntry,
  readOllamaTags,
  localModelNameSuggestsReasoning,
  localModelNameSuggestsVision,
} from './model-lists.ts'

/** A large library or a busy server must not hold up the lists of all runners. */
const OLLAMA_SHOW_LIMIT = 40
const OLLAMA_SHOW_CONCURRENCY = 6
const OLLAMA_SHOW_TIMEOUT_MS = 2_500
/**
 * Checked before each request, not during one. A request begun just before the 3,000 ms are over
 * may still take its 2,500 ms, so the step can last about 5.5 seconds.
 */
const OLLAMA_SHOW_BUDGET_MS = 3_000

/** Where Ollama's own setting says that it listens. */
export function ollamaBaseUrlFromHost(value: string | undefined): string | undefined {
  const host = value?.trim()
  if (!host) return undefined
  const hasScheme = /^[a-z][a-z0-9+.-]*:\/\//i.test(host)
  try {
    const url = new URL(hasScheme ? host : `http://${host}`)
    // These addresses mean listening on every interface; a client needs a concrete one to connect
    // to.
    const name = ['0.0.0.0', '[::]', ''].includes(url.hostname) ? '127.0.0.1' : url.hostname
    const usual = !hasScheme ? '11434' : url.protocol === 'https:' ? '443' : '80'
    return `${url.protocol}//${name}:${url.port || usual}${url.pathname.replace(/\/+$/, '')}`
  } catch {
    return undefined
  }
}

/** Remembers what each installed model can do, for as long as the model is the same. */
export class OllamaDiscovery {
  private readonly env: NodeJS.ProcessEnv
  private readonly launchers: Launchers
  /**
   * Keyed by name and digest, so a model pulled anew under the same name is asked about again. An
   * undefined value means that the server answered without a list of abilities.
   */
  private readonly described = new Map<string, string[] | undefined>()

  constructor(env: NodeJS.ProcessEnv, launchers: Launchers) {
    this.env = env
    this.launchers = launchers
  }

  async discover(): Promise<LocalApiDiscovery> {
    const baseUrl = loopbackBase(ollamaBaseUrlFromHost(this.env['OLLAMA_HOST'])) ?? DEFAULT_URLS.ollama
    try {
      // `readVersion` turns its own failure into undefined, so only the list of tags decides
      // whether the server counts as running.
      const [version, tags] = await Promise.all([readVersion(baseUrl), fetchJson(`${baseUrl}/api/tags`)])
      const models = await this.describeAll(baseUrl, readOllamaTags(tags).slice(0, OLLAMA_SHOW_LIMIT))
      const isReady = models.length > 0
      return {
        state: isReady ? 'ready' : 'needs_setup',
        cliAvailable: true,
        baseUrl,
        version,
        models,
        actions: [],
        capabilities: capabilitiesOf(models, { headless: true, chat: true, login: true }),
        ...(!isReady && {
          lastError: 'Ollama is running, but no chat model is installed. Run "ollama pull <model>", then refresh.',
        }),
      }
    } catch (error) {
      const canStart = (await this.launchers.findOllamaLauncher()).executablePath !== undefined
      return {
        state: canStart ? 'needs_setup' : 'missing',
        cliAvailable: canStart,
        models: [],
        actions: canStart ? [{ kind: 'setup', label: 'Start' }] : [],
        capabilities: capabilitiesOf([], { login: true }),
        lastError: canStart
          ? 'Ollama is installed but not running. Start it to use its local models.'
          : readableLocalApiError(error, 'Ollama was not detected.'),
      }
    }
  }

  private async describeAll(baseUrl: string, models: OllamaTagEntry[]): Promise<LocalRunnerModelOption[]> {
    // Filled by position, because the workers finish in any order; the options then keep the order
    // of the tags.
    const abilities: (string[] | undefined)[] = []
    const deadline = Date.now() + OLLAMA_SHOW_BUDGET_MS
    const waiting = [...models.entries()]
    const work = async () => {
      // Taking an entry and removing it happen without an await between them, so no two workers
      // get the same model. An entry is a pair and thus truthy even for index 0.
      for (let next = waiting.shift(); next; next = waiting.shift())
        abilities[next[0]] = await this.describe(baseUrl, next[1], deadline)
    }
    await Promise.all(Array.from({ length: OLLAMA_SHOW_CONCURRENCY }, work))
    return models.flatMap((model, at) => toOption(model, abilities[at]))
  }

  private async describe(baseUrl: string, { name, digest }: OllamaTagEntry, deadline: number) {
    const key = `${name}@${digest}`
    // Tests with `has`, because a remembered undefined is an answer too and must not cause another
    // request.
    if (this.described.has(key)) return this.described.get(key)
    // Not remembered, so the next discovery asks again; until then the name alone decides.
    if (Date.now() > deadline) return undefined
    try {
      const answer = await fetchJson(`${baseUrl}/api/show`, {
        body: { model: name },
        timeoutMs: OLLAMA_SHOW_TIMEOUT_MS,
      })
      const { capabilities } = recordOf(answer)
      const known = Array.isArray(capabilities)
        ? capabilities.filter((item): item is string => typeof item === 'string')
        : undefined
      // Reached only after an answer. A failed or timed-out request stores nothing and is tried
      // again next time.
      this.described.set(key, known)
      return known
    } catch {
      return undefined
    }
  }
}

async function readVersion(baseUrl: string): Promise<string | undefined> {
  const answer = await fetchJson(`${baseUrl}/api/version`).catch(() => undefined)
  const version = textOf(recordOf(answer)['version']).trim()
  return version ? `Ollama ${version}` : undefined
}

function toOption({ name, isRemote, size }: OllamaTagEntry, abilities: string[] | undefined): LocalRunnerModelOption[] {
  // A known list decides even when it is empty, and the name counts only without one.
  // `some-vectors` with `['embedding']` is dropped although its name gives nothing away.
  if (!(abilities ? abilities.includes('completion') : !localApiModelNameIsNonGenerative(name))) return []
  // An empty size adds nothing, not even the space.
  const installed = `Installed in Ollama.${size && ` ${size}`}`
  return [
    {
      provider: 'ollama',
      value: name,
      label: displayModelName(name),
      description: isRemote ? 'Ollama cloud model (needs "ollama signin").' : installed,
      source: isRemote ? 'ollama-cloud' : 'ollama-local',
      ready: true,
      capabilities: {
        chat: true,
        reasoning: abilities?.includes('thinking') === true || localModelNameSuggestsReasoning(name),
        imageInput: abilities?.includes('vision') === true || localModelNameSuggestsVision(name),
        streaming: false,
        responsesApi: false,
        toolCallsApi: false,
        imageGeneration: false,
        imageEditing: false,
        repoEdits: false,
        requiresLocalServer: true,
      },
    },
  ]
}
