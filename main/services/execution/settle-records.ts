import type { LocalExecutionRecord } from '../../../shared/bridge/localExecution.ts'
import type { ExecutionFile } from './file.ts'
import type { LiveRuns } from './live-run.ts'

/**
 * Settles what records wait for, one after another. Each is looked at again when its turn comes, and its mission is in
 * hand meanwhile: nothing is sent twice at once, and no result is written over.
 */
export async function settleRecords(
  { file, runs }: { file: ExecutionFile; runs: LiveRuns },
  isWaiting: (record: LocalExecutionRecord) => boolean,
  signal: AbortSignal,
  settle: (record: LocalExecutionRecord) => Promise<void>,
) {
  for (const { missionRunId } of (await file.records()).filter(isWaiting)) {
    signal.throwIfAborted()
    await runs.hold(missionRunId, async () => {
      const record = await file.findStoredExecution(missionRunId)
      if (record && isWaiting(record)) await settle(record)
    })
  }
}
