/*
 * Turns two printed texts of Codex, its help and its list of features, into capability flags. The
 * help yields a full set, the list a partial one that can be laid over it.
 */
import type { CodexCapabilities } from '../../../../shared/bridge/codexRuntime.ts'

export const NO_CODEX_CAPABILITIES: CodexCapabilities = {
  exec: false,
  appServer: false,
  execServer: false,
  imageInput: false,
  imageGeneration: false,
}

/** What the help text offers. */
export function parseCodexCapabilities(help: string): CodexCapabilities {
  const hasCommand = (name: string) => new RegExp(`^\\s\\s${name}\\b`, 'm').test(help)
  return {
    exec: hasCommand('exec'),
    appServer: hasCommand('app-server'),
    execServer: hasCommand('exec-server'),
    imageInput: /^\s+-i,\s+--image\s+<FILE>/m.test(help),
    imageGeneration: false,
    plugins: hasCommand('plugin'),
  }
}

const FEATURES = {
  image_generation: 'imageGeneration',
  apps: 'apps',
  plugins: 'plugins',
  plugin_sharing: 'pluginSharing',
} as const

/** What the list of features switches on or off; it says nothing of the others. */
export function parseCodexFeatureCapabilities(list: string): Partial<CodexCapabilities> {
  // Starts empty, so a feature that the list leaves out has no key and cannot overwrite what the
  // help said.
  const found: Partial<CodexCapabilities> = {}
  for (const [feature, capability] of Object.entries(FEATURES)) {
    // Expects three columns: `apps  stable  true` gives `{ apps: true }`, while a row without the
    // middle word is passed over.
    const state = new RegExp(`^\\s*${feature}\\s+\\S+\\s+(true|false)\\b`, 'im').exec(list)?.[1]
    if (state) found[capability] = state.toLowerCase() === 'true'
  }
  return found
}
