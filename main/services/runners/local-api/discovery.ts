import type {
  LocalApiRunnerProvider,
  LocalRunnerModelOption,
  LocalRunnerProviderCatalog,
  LocalRunnerProviderCapabilities,
} from '../../../../shared/runners.ts'

/** What was found of one model server. */
export interface LocalApiDiscovery {
  state: 'ready' | 'needs_setup' | 'missing'
  /** There is a way to reach the server or to start it. */
  cliAvailable: boolean
  baseUrl?: string
  /** Only of AnythingLLM, and only once it was accepted. */
  apiKey?: string
  version?: string
  models: LocalRunnerModelOption[]
  actions: LocalRunnerProviderCatalog['actions']
  capabilities: LocalRunnerProviderCapabilities
  lastError?: string
}

export const DEFAULT_URLS: Record<LocalApiRunnerProvider, string> = {
  lmstudio: 'http://127.0.0.1:1234',
  anythingllm: 'http://127.0.0.1:3001',
  ollama: 'http://127.0.0.1:11434',
}

type Flag = Exclude<keyof LocalRunnerProviderCapabilities, 'localMissionOutputVariablesV1'>

/** Nothing holds that is not named. */
export function capabilitiesOf(
  models: LocalRunnerModelOption[],
  given: Partial<Record<Flag, boolean>>,
): LocalRunnerProviderCapabilities {
  const some = (flag: 'imageInput' | 'imageGeneration' | 'imageEditing' | 'reasoning') =>
    models.some(({ capabilities }) => capabilities[flag] === true)
  return {
    headless: false,
    login: false,
    chat: false,
    streaming: false,
    responsesApi: false,
    toolCallsApi: false,
    audioTranscription: false,
    repoEdits: false,
    requiresApiKey: false,
    requiresLocalServer: true,
    workspaceBacked: false,
    models: models.length > 0,
    reasoning: some('reasoning'),
    imageInput: some('imageInput'),
    imageGeneration: some('imageGeneration'),
    imageEditing: some('imageEditing'),
    localChatReplyV1: true,
    ...given,
  }
}
