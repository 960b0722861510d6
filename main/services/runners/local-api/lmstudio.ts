/*
 * Reports whether LM Studio's local server can be used, and which models it offers. The start
 * command is looked up first, because both outcomes need it: an unreachable server is reported as
 * startable or missing, and a running one is also asked through that command which models are
 * loaded. Both lists go through the same extraction, so their ids can be compared.
 */
import type { LocalRunnerModelOption } from '../../../../shared/runners.ts'
import type { Computer } from '../../../programs/computer.ts'
import { capabilitiesOf, DEFAULT_URLS, type LocalApiDiscovery } from './discovery.ts'
import { fetchJson, loopbackBase, readableLocalApiError } from './http.ts'
import type { Launchers } from './launchers.ts'
import { displayModelName, extractModels, lmStudioModelCapabilities } from './model-lists.ts'

const LOADED_MS = 5_000

export async function discoverLmStudio(computer: Computer, launchers: Launchers): Promise<LocalApiDiscovery> {
  const baseUrl = loopbackBase(computer.env['LM_STUDIO_BASE_URL']) ?? DEFAULT_URLS.lmstudio
  const lms = await launchers.resolveLms()
  const canStart = lms.command !== undefined
  const found = { cliAvailable: canStart, version: lms.version }
  let answer: unknown
  try {
    // Only this request decides whether the server counts as running; the command alone merely
    // makes it startable.
    answer = await fetchJson(`${baseUrl}/v1/models`)
  } catch (error) {
    return {
      ...found,
      state: canStart ? 'needs_setup' : 'missing',
      models: [],
      actions: canStart ? [{ kind: 'setup', label: 'Start' }] : [],
      capabilities: capabilitiesOf([], { login: canStart }),
      lastError: readableLocalApiError(
        error,
        canStart
          ? 'Start the LM Studio local server to use its loaded models.'
          : 'LM Studio local server was not detected.',
      ),
    }
  }
  // Serves the descriptions only: a model that the command does not name is still listed, and
  // still ready.
  const loaded = await lmStudioLoadedModels(computer, lms.command)
  const models = extractModels(answer).map(({ id, flags }): LocalRunnerModelOption => ({
    provider: 'lmstudio',
    value: id,
    label: displayModelName(id),
    description: loaded.has(id) ? 'Loaded in LM Studio.' : 'Reported by LM Studio local server.',
    source: 'lmstudio-local-server',
    ready: true,
    capabilities: lmStudioModelCapabilities(id, flags),
  }))
  const state = models.length ? 'ready' : 'needs_setup'
  const capabilities = capabilitiesOf(models, { headless: true, chat: true, login: canStart })
  const lastError = models.length ? undefined : 'LM Studio is running, but no loaded model was reported.'
  // `lastError` is spread in so that the key is absent, not undefined, when there are models.
  return { ...found, state, baseUrl, models, actions: [], capabilities, ...(lastError && { lastError }) }
}

async function lmStudioLoadedModels(
  { run, env }: Computer,
  lms: { executablePath: string; argsPrefix: string[] } | undefined,
) {
  // Without the command, or when it fails or prints no JSON, the set is empty, and discovery goes
  // on.
  if (!lms) return new Set<string>()
  const options = { timeoutMs: LOADED_MS, maxOutputBytes: 2 * 1024 ** 2, env }
  try {
    const { stdout } = await run(lms.executablePath, [...lms.argsPrefix, 'ps', '--json'], options)
    return new Set(extractModels(JSON.parse(stdout)).map(({ id }) => id))
  } catch {
    return new Set<string>()
  }
}
