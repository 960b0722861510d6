/*
 * Holds a store of three readings from the desktop bridge and a refresh that replaces them
 * together. The store starts with defaults, so readers have something to draw before the first
 * refresh.
 */
import type { QuillonBridge } from '../../../../shared/bridge/contract.ts'
import { createStore } from '../../../core/store.ts'
import { DEFAULT_CODEX_RUNTIME_SNAPSHOT, DEFAULT_LOCAL_EXECUTION_SNAPSHOT } from '../rules/defaults.ts'

/** What the top bar tells of this computer's runners. */
export function createRunnerStatus({ localExecution, codexRuntime, tools }: QuillonBridge) {
  const status = createStore({
    localExecution: DEFAULT_LOCAL_EXECUTION_SNAPSHOT,
    codexRuntime: DEFAULT_CODEX_RUNTIME_SNAPSHOT,
    tools: [] as Awaited<ReturnType<typeof tools.list>>,
  })
  return {
    status,
    async refresh() {
      // Each call has its own fallback, so one failure doesn't discard the other two readings. A
      // failed reading goes back to its default; the previous value isn't kept.
      const [execution, runtime, list] = await Promise.all([
        localExecution.snapshot().catch(() => DEFAULT_LOCAL_EXECUTION_SNAPSHOT),
        codexRuntime.snapshot().catch(() => DEFAULT_CODEX_RUNTIME_SNAPSHOT),
        tools.list().catch(() => []),
      ])
      status.set({ localExecution: execution, codexRuntime: runtime, tools: list })
    },
  }
}
