/*
 * Gathers the state of the runners in one common shape. `runnerSnapshots` asks all runtimes at
 * once, and `snapshotForProvider` asks only the runtime or family responsible for one provider.
 */
import {
  isLocalApiRunnerProvider,
  runnerProviderLabel,
  type LocalRunnerProvider,
  type LocalRunnerSnapshot,
} from '../../../../shared/runners.ts'
import type { RunnerRuntimes, RuntimeSnapshot } from './runtimes.ts'

/**
 * Picks the fields by name, so extra ones in a runtime's own snapshot do not get into the list.
 */
const toSnapshot = (provider: LocalRunnerProvider, snapshot: RuntimeSnapshot): LocalRunnerSnapshot => ({
  provider,
  name: runnerProviderLabel(provider),
  cliAvailable: snapshot.cliAvailable,
  state: snapshot.state,
  version: snapshot.version,
  lastError: snapshot.lastError,
})

/** The state of every runner, in the order in which lists show them. */
export async function runnerSnapshots(runtimes: RunnerRuntimes): Promise<LocalRunnerSnapshot[]> {
  // A family that was not given yields undefined, which the defaults turn into an empty list. One
  // rejected snapshot rejects the whole call.
  const [codex, claude, cursor, additional = [], localApi = []] = await Promise.all([
    runtimes.codex.snapshot(),
    runtimes.claude.snapshot(),
    runtimes.cursor.snapshot(),
    runtimes.additional?.snapshots(),
    runtimes.localApi?.snapshots(),
  ])
  return [
    toSnapshot('codex', codex),
    toSnapshot('claude', claude),
    toSnapshot('cursor', cursor),
    ...[...additional, ...localApi].map((snapshot) => ({
      ...toSnapshot(snapshot.provider, snapshot),
      name: snapshot.name,
    })),
  ]
}

/** The state of one runner; nobody else is asked. */
export async function snapshotForProvider(
  provider: LocalRunnerProvider,
  runtimes: RunnerRuntimes,
): Promise<RuntimeSnapshot | undefined> {
  if (provider === 'codex' || provider === 'claude' || provider === 'cursor') return runtimes[provider].snapshot()
  // A family has no query for a single runner, so all its snapshots are fetched and searched.
  // Without the family the result is undefined.
  const family = isLocalApiRunnerProvider(provider) ? runtimes.localApi : runtimes.additional
  return (await family?.snapshots())?.find((snapshot) => snapshot.provider === provider)
}
