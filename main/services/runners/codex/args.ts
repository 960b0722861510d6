import type { ReasoningEffort } from '../../../../shared/runners.ts'
import type { MissionRunnerInput } from '../mission/input.ts'

export interface CodexMissionInput extends MissionRunnerInput {
  codexModel?: string | null
  codexReasoningEffort?: ReasoningEffort | null
  /** The tool's name in the prompt. */
  runnerLabel?: string
}

/** The command line of one mission; the prompt comes on standard input. */
export function buildCodexExecArgs(input: CodexMissionInput): string[] {
  const { repository, codexModel, codexReasoningEffort, toolPlan } = input
  const isReadOnly = toolPlan && !toolPlan.nativeToolIds.includes('repo.write')
  return [
    ...(input.argsPrefix ?? []),
    'exec',
    // Isolated workspaces are no repositories.
    ...(repository.id.startsWith('isolated-') ? ['--skip-git-repo-check'] : []),
    ...(codexModel ? ['--model', codexModel] : []),
    '-c',
    'approval_policy="never"',
    ...(codexReasoningEffort ? ['-c', `model_reasoning_effort="${codexReasoningEffort}"`] : []),
    ...(toolPlan?.args ?? ['-c', 'mcp_servers={}']),
    '--json',
    '--cd',
    repository.path,
    '--sandbox',
    isReadOnly ? 'read-only' : 'workspace-write',
    '-',
  ]
}
