import type { ReasoningEffort, ReasoningEffortOption } from '../runners.ts'

export interface CodexCapabilities {
  exec: boolean
  appServer: boolean
  execServer: boolean
  imageInput: boolean
  imageGeneration: boolean
  plugins?: boolean
  apps?: boolean
  pluginSharing?: boolean
}

export interface CodexRuntimeSnapshot {
  mode: 'auto'
  state: 'missing' | 'ready' | 'app_server_ready'
  cliAvailable: boolean
  serverAvailable: boolean
  capabilities: CodexCapabilities
  serverKind?: 'app-server'
  version?: string
  lastError?: string
}

export interface CodexModelOption {
  slug: string
  displayName: string
  description?: string
  defaultReasoningEffort?: ReasoningEffort
  supportedReasoningEfforts: ReasoningEffortOption[]
}

export interface CodexModelCatalog {
  models: CodexModelOption[]
  lastLoadedAt: string
  error?: string
}

export interface CodexPlugin {
  id: string
  marketplace: string
  version?: string
  enabled: boolean
}

export interface CodexPluginCatalog {
  plugins: CodexPlugin[]
  installedCount: number
  enabledCount: number
  lastLoadedAt: string
  error?: string
}

export interface CodexRuntimeBridge {
  snapshot(): Promise<CodexRuntimeSnapshot>
  restart(): Promise<CodexRuntimeSnapshot>
  models(): Promise<CodexModelCatalog>
  plugins(): Promise<CodexPluginCatalog>
}
