/*
 * Connects the page's process requests to the process manager, checking ids and input first and
 * marking whatever is started or restarted here as the user's.
 */
import type { Handlers } from '../../handlers.ts'
import { assertRecord, assertString, assertStringField } from '../input.ts'
import type { ProcessManagerService, RunCommand } from './manager.ts'

/** What comes from the page is a person's wish, whatever it says of itself. */
export function assertRunProcessInput(input: unknown): RunCommand {
  const record = assertRecord(input)
  // A `repoId` that is no string is dropped, not refused: the manager then takes the first
  // repository available.
  const { repoId } = record
  return {
    command: assertStringField(record, 'command'),
    ...(typeof repoId === 'string' ? { repoId } : {}),
    startedBy: 'user',
  }
}

export const processHandlers = (processes: ProcessManagerService) =>
  ({
    'processes.run': ([input]) => processes.run(assertRunProcessInput(input)),
    'processes.list': () => processes.list(),
    'processes.stop': ([id]) => processes.stop(assertString(id, 'id')),
    'processes.restart': ([id]) => processes.restart(assertString(id, 'id'), { startedBy: 'user' }),
    'processes.output': ([id]) => processes.output(assertString(id, 'id')),
  }) satisfies Handlers
