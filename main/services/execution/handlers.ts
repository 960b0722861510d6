/*
 * Connects the named calls for local execution and tools to the two services that answer them.
 * Arguments come in as unknown values, so settings and run ids are checked first, and a failed
 * check throws before the service is called.
 */
import type { Handlers } from '../../handlers.ts'
import { assertString } from '../input.ts'
import { isMissionRunId } from './calls.ts'
import { assertLocalExecutionSettings } from './input.ts'
import type { LocalExecutionService } from './service.ts'
import type { ToolRegistryService } from './tools.ts'

interface Services {
  execution: LocalExecutionService
  tools: ToolRegistryService
}

export function assertMissionRunId(value: unknown): string {
  const id = assertString(value, 'missionRunId')
  if (!isMissionRunId(id)) throw new Error('Invalid missionRunId.')
  return id
}

/**
 * `satisfies` checks the entries against `Handlers` but keeps the object's own narrower type, so
 * callers still see what each handler returns.
 */
export const executionHandlers = ({ execution, tools }: Services) =>
  ({
    'localExecution.getSettings': () => execution.getSettings(),
    'localExecution.setSettings': ([input]) => execution.setSettings(assertLocalExecutionSettings(input)),
    'localExecution.snapshot': () => execution.snapshot(),
    'localExecution.start': () => execution.start(),
    'localExecution.stop': () => execution.stop(),
    'localExecution.stopRun': ([id]) => execution.stopRun(assertMissionRunId(id)),
    'localExecution.resumeRun': ([id]) => execution.resumeRun(assertMissionRunId(id)),
    'localExecution.markRunFailed': ([id]) => execution.markRunFailed(assertMissionRunId(id)),
    'tools.list': () => tools.list(),
  }) satisfies Handlers
