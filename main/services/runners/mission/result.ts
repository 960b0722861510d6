import type { RunnerUsage } from '../../../../shared/missions.ts'
import type { LocalRunnerProvider } from '../../../../shared/runners.ts'
import type { RepositoryChangeSummary } from './changes.ts'
import { type LocalCompletionEvidence, type LocalRunnerCompletion, parseLocalRunnerCompletion } from './completion.ts'
import { isRecord } from '../../json.ts'

/** What a runner hands back for a mission that its tool has ended in good order. */
export interface LocalRunnerResult extends LocalRunnerCompletion, RepositoryChangeSummary {
  /** The kind of runner, such as `claude-cli`. */
  runner: string
  /** Added by the registry. */
  provider?: LocalRunnerProvider
  usage?: RunnerUsage
}

function cleanTexts<Value>(value: Value, clean: (text: string) => string): Value
function cleanTexts(value: unknown, clean: (text: string) => string): unknown {
  if (typeof value === 'string') return clean(value)
  if (Array.isArray(value)) return value.map((item) => cleanTexts(item, clean))
  if (!isRecord(value)) return value
  return Object.fromEntries(Object.entries(value).map(([name, item]) => [name, cleanTexts(item, clean)]))
}

/** Reads the result first and cleans its texts then: a label in the middle of the result line could break it. */
export function readCleanCompletion(
  message: string,
  evidence: LocalCompletionEvidence,
  clean: (text: string) => string,
): LocalRunnerCompletion {
  const { resolutionStatus, verification, ...texts } = parseLocalRunnerCompletion(message, evidence)
  return {
    ...cleanTexts(texts, clean),
    resolutionStatus,
    verification: { ...verification, summary: clean(verification.summary) },
  }
}
