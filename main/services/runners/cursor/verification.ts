/** Which of the agent's commands prove its work, and which failures nothing has made good. */
import type { ToolFailure } from '../mission/completion.ts'
import type { CursorShellExecution } from './tool-calls.ts'

const SAYS_SO = /\b(verification|verify|verified|validation|validate|validated)\b/i
const NAMES_A_CHECK =
  /^((run|rerun|re-run|execute|perform|final)\s+)?(tests?|typechecks?|type[ -]checks?|lint|linting|build|compile|compilation)\b/i
const CHECKERS = /(^|\s)(tsc|vitest|jest|eslint|pytest)(\s|$)/i
/** What follows a package manager, at any distance: one pattern for both would hold up the program over a long command. */
const PACKAGE_MANAGER = /(?:^|\s)(?:pnpm|npm|yarn|bun)(?=\s)/i
const SCRIPT = /\s(?:test|lint|build|type[\s:-]?check)(?:\s|$)/i
const BUILD_TOOLS = /(^|\s)(cargo\s+(test|check)|go\s+test)(\s|$)/i

function runsPackageScript(command: string) {
  const manager = PACKAGE_MANAGER.exec(command)
  return manager !== null && SCRIPT.test(command.slice(manager.index + manager[0].length))
}

function isVerificationCheckpoint({ description, command }: CursorShellExecution) {
  const line = command.trim()
  return (
    SAYS_SO.test(`${description} ${command}`) ||
    NAMES_A_CHECK.test(description.trim()) ||
    CHECKERS.test(line) ||
    BUILD_TOOLS.test(line) ||
    runsPackageScript(line)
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
