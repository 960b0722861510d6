/** Which of the agent's commands prove its work, and which failures nothing has made good. */
import type { ToolFailure } from '../mission/completion.ts'
import type { CursorShellExecution } from './tool-calls.ts'

const SAYS_SO = /\b(verification|verify|verified|validation|validate|validated)\b/i
const NAMES_A_CHECK =
  /^((run|rerun|re-run|execute|perform|final)\s+)?(tests?|typechecks?|type[ -]checks?|lint|linting|build|compile|compilation)\b/i
const CHECKERS = /(^|\s)(tsc|vitest|jest|eslint|pytest)(\s|$)/i
const PACKAGE_SCRIPTS = /(^|\s)(pnpm|npm|yarn|bun)(\s+\S+)*?\s+(run\s+)?(test|lint|build|type[\s:-]?check)(\s|$)/i
const BUILD_TOOLS = /(^|\s)(cargo\s+(test|check)|go\s+test)(\s|$)/i

function isVerificationCheckpoint({ description, command }: CursorShellExecution) {
  const line = command.trim()
  return (
    SAYS_SO.test(`${description} ${command}`) ||
    NAMES_A_CHECK.test(description.trim()) ||
    [CHECKERS, PACKAGE_SCRIPTS, BUILD_TOOLS].some((pattern) => pattern.test(line))
  )
}

export function listSuccessfulCursorVerificationCommands(executions: CursorShellExecution[]): string[] {
  const proofs = executions.filter((execution) => execution.succeeded && isVerificationCheckpoint(execution))
  return [...new Set(proofs.map(({ description }) => description))]
}

/** A command that passed later is resolved, and so is any failure before the last successful check. */
export function summarizeUnresolvedCursorShellFailures(executions: CursorShellExecution[]): ToolFailure[] {
  const lastCheck = executions.findLastIndex((execution) => execution.succeeded && isVerificationCheckpoint(execution))
  const latest = new Map<string, { execution: CursorShellExecution; position: number }>()
  for (const [position, execution] of executions.entries())
    latest.set(execution.command.replace(/\s+/g, ' '), { execution, position })
  return [...latest.values()]
    .filter(({ execution, position }) => !execution.succeeded && position > lastCheck)
    .map(({ execution: { description, exitCode } }) => ({ description, exitCode }))
}
