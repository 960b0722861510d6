import type { Handlers } from '../../handlers.ts'
import { assertString } from '../input.ts'
import { assertLocalExecutionSettings } from '../runners/input.ts'
import type { LocalExecutionService } from './service.ts'
import type { ToolRegistryService } from './tools.ts'

interface Services {
  execution: LocalExecutionService
  tools: ToolRegistryService
}

const missionRunId = (value: unknown) => assertString(value, 'missionRunId')

export const executionHandlers = ({ execution, tools }: Services) =>
  ({
    'localExecution.getSettings': () => execution.getSettings(),
    'localExecution.setSettings': ([input]) => execution.setSettings(assertLocalExecutionSettings(input)),
    'localExecution.snapshot': () => execution.snapshot(),
    'localExecution.start': () => execution.start(),
    'localExecution.stop': () => execution.stop(),
    'localExecution.stopRun': ([id]) => execution.stopRun(missionRunId(id)),
    'localExecution.resumeRun': ([id]) => execution.resumeRun(missionRunId(id)),
    'localExecution.markRunFailed': ([id]) => execution.markRunFailed(missionRunId(id)),
    'tools.list': () => tools.list(),
  }) satisfies Handlers
