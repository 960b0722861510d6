import { isLocalNativeToolId } from '../runners.ts'
import { acceptPartialRunner, decideTools } from './drafts.ts'
import { isPartialRunnerAccepted } from './policy.ts'
import type { RunnerContext, ToolAccessPolicy, ToolCatalog } from './records.ts'
import { runnersThatRefuse } from './whole-surface.ts'

/** The runners that refuse an agent's missions until it may use their own tools as they are. */
export function runnersToAllow(policy: ToolAccessPolicy, catalog: ToolCatalog): RunnerContext[] {
  const runners = catalog.runnerContexts ?? []
  const refusing = runnersThatRefuse(policy, catalog, runners)
  return runners.filter(
    (runner) =>
      refusing.includes(runner) ||
      (runner.fidelity === 'partial' && !isPartialRunnerAccepted(policy, runner.provider, runner.fingerprint)),
  )
}

/** Lets an agent use the own tools of these runners, which can't be held to single decisions. */
export function allowOwnTools(policy: ToolAccessPolicy, catalog: ToolCatalog, runners: readonly RunnerContext[]) {
  const own = catalog.tools.filter(({ id }) => isLocalNativeToolId(id))
  return decideTools(runners.reduce(acceptPartialRunner, policy), own, 'allow', { isPartialAccepted: true })
}
