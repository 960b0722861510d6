/*
 * Finds out whether AnythingLLM runs on this computer, whether it accepts the user's key and which
 * workspaces it offers as models. The connection comes from the environment or else from the
 * secret store; the key is tested first, and the workspaces are read only once it is accepted.
 * Failed requests do not throw but become a state with an error text that can be shown.
 */
import type { LocalRunnerModelOption } from '../../../../shared/runners.ts'
import type { AnythingLlmConnection, LocalApiRunnerSecretStore } from './connection-store.ts'
import { capabilitiesOf, DEFAULT_URLS, type LocalApiDiscovery } from './discovery.ts'
import { fetchRaw, fetchJson, loopbackBase, readableLocalApiError } from './http.ts'
import { displayModelName, extractAnythingWorkspaces } from './model-lists.ts'

export async function discoverAnythingLlm(
  env: NodeJS.ProcessEnv,
  secrets: LocalApiRunnerSecretStore | undefined,
): Promise<LocalApiDiscovery> {
  // Address and key are taken as a pair from one source. An address in the environment without a
  // key is ignored, and the stored pair is used instead.
  const connection = connectionIn(env) ?? (await secrets?.getAnythingLlm())
  // Without a connection the default address is still asked, without a key, to tell a running
  // server from a missing one.
  const { baseUrl = DEFAULT_URLS.anythingllm, apiKey } = connection ?? {}
  const { isReachable, isValid, error } = await fetchAnythingAuth(baseUrl, apiKey)
  const needs = { login: true, requiresApiKey: true, workspaceBacked: true }
  const connect = [{ kind: 'login' as const, label: 'Connect' }]
  // With no key, a running server gives 'needs_setup' and a silent one 'missing' without an
  // action. With a key and a silent server the state is 'missing' too, but connecting is still
  // offered and the error of the request is shown.
  if (!apiKey || !isValid)
    return {
      state: isReachable ? 'needs_setup' : 'missing',
      cliAvailable: isReachable,
      ...(isReachable && { baseUrl }),
      models: [],
      actions: isReachable || apiKey ? connect : [],
      capabilities: capabilitiesOf([], { ...needs, headless: isValid, chat: isValid }),
      lastError: apiKey ? error : NO_KEY[isReachable ? 'running' : 'missing'],
    }
  const { models, problem } = await fetchAnythingWorkspaces(baseUrl, apiKey)
  return {
    state: models.length ? 'ready' : 'needs_setup',
    cliAvailable: true,
    baseUrl,
    apiKey,
    models,
    actions: models.length ? [] : connect,
    capabilities: capabilitiesOf(models, { ...needs, headless: true, chat: true }),
    ...(!models.length && { lastError: problem ?? 'No ready AnythingLLM workspace was reported.' }),
  }
}

const NO_KEY = {
  running: 'AnythingLLM is running. Add a local API key to share its workspaces.',
  missing: 'AnythingLLM local API was not detected.',
}

/** A key belongs to its address: that of another computer's AnythingLLM is shown to nobody here. */
function connectionIn(env: NodeJS.ProcessEnv): AnythingLlmConnection | undefined {
  // An address outside this computer becomes undefined here, which discards the key next to it as
  // well. An empty first variable falls through to the second name.
  const baseUrl = loopbackBase(env['ANYTHING_LLM_BASE_URL'] || env['ANYTHINGLLM_BASE_URL'])
  const apiKey = (env['ANYTHING_LLM_API_KEY'] || env['ANYTHINGLLM_API_KEY'])?.trim()
  return baseUrl && apiKey ? { baseUrl, apiKey } : undefined
}

async function fetchAnythingAuth(baseUrl: string, apiKey: string | undefined) {
  try {
    const { ok, status } = await fetchRaw(`${baseUrl}/api/v1/auth`, { apiKey })
    // Any HTTP answer proves that the server is reachable, so a status of 500 gives isReachable
    // true and isValid false.
    const isRefused = status === 401 || status === 403
    const refusal = isRefused
      ? 'AnythingLLM requires a valid local API key.'
      : `AnythingLLM responded with HTTP ${status}.`
    // The error text is filled in even on success; it means something only while isValid is false.
    return { isReachable: true, isValid: ok, error: refusal }
  } catch (error) {
    return { isReachable: false, isValid: false, error: readableLocalApiError(error) }
  }
}

/**
 * A failure gives an empty list and its reason, which the caller turns into 'needs_setup' with
 * that reason as the last error.
 */
async function fetchAnythingWorkspaces(baseUrl: string, apiKey: string) {
  try {
    const answer = await fetchJson(`${baseUrl}/api/v1/workspaces`, { apiKey })
    // The slug serves as the model's value, since chat requests name the workspace in their path.
    // A name equal to the slug says nothing more, so a display name is made from the slug.
    const models = extractAnythingWorkspaces(answer).map(({ slug, name }): LocalRunnerModelOption => ({
      provider: 'anythingllm',
      value: slug,
      label: name === slug ? displayModelName(slug) : name,
      description: 'AnythingLLM workspace ready locally.',
      source: 'anythingllm-workspace',
      ready: true,
      capabilities: {
        chat: true,
        reasoning: false,
        streaming: false,
        requiresApiKey: true,
        requiresLocalServer: true,
        workspaceBacked: true,
        repoEdits: false,
      },
    }))
    return { models }
  } catch (error) {
    return { models: [], problem: readableLocalApiError(error) }
  }
}
