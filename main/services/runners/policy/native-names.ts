import type { LocalNativeToolId, LocalRunnerProvider } from '../../../../shared/runners.ts'

type NativeNames = Partial<Record<LocalNativeToolId, string[]>>

/** Under which names a runner knows its own tools. A tool without a name here cannot be granted by itself. */
const providerNativeNameMap: Partial<Record<LocalRunnerProvider, NativeNames>> = {
  claude: {
    'repo.read': ['Read', 'Glob', 'Grep'],
    'repo.write': ['Edit', 'Write'],
    'terminal.exec': ['Bash'],
    'web.fetch': ['WebFetch'],
    'web.search': ['WebSearch'],
  },
  copilot: {
    'repo.read': ['view', 'glob', 'grep'],
    'repo.write': ['apply_patch', 'create', 'edit'],
    'terminal.exec': ['bash', 'list_bash', 'read_bash', 'stop_bash', 'write_bash'],
    'web.fetch': ['web_fetch'],
  },
  gemini: { 'repo.read': ['read_file', 'glob'] },
  qwen: {
    'repo.read': ['read_file', 'glob', 'grep_search', 'list_directory'],
    'repo.write': ['edit', 'write_file'],
    // The first one runs a command too, and reports what it prints.
    'terminal.exec': ['monitor', 'run_shell_command'],
    'web.fetch': ['web_fetch'],
  },
  opencode: {
    'repo.read': ['read', 'glob', 'grep'],
    'repo.write': ['edit'],
    'terminal.exec': ['bash'],
    'web.fetch': ['webfetch'],
    'web.search': ['websearch'],
  },
}

/** The runner's names of these tools, sorted. */
export const nativeNames = (provider: LocalRunnerProvider, nativeToolIds: readonly string[]): string[] =>
  nativeToolIds.flatMap((id) => providerNativeNameMap[provider]?.[id as LocalNativeToolId] ?? []).sort()

export function canRepresentNativeToolSubset(provider: LocalRunnerProvider, nativeToolIds: readonly string[]) {
  const names = providerNativeNameMap[provider]
  return !names || nativeToolIds.every((id) => names[id as LocalNativeToolId])
}
