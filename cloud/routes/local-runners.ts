/*
 * Shows a workspace which desktop hosts and shared models it can run on, and queues commands for a
 * host of the caller. The catalog is built afresh from the hosts and models on each request,
 * together with a hint at the next setup step.
 */
import type { LocalRunnerCatalog, LocalRunnerModel } from '../../renderer/api/local-runners.ts'
import { LOCAL_RUNNER_PROVIDERS } from '../../shared/runners.ts'
import { accounts } from '../server/accounts.ts'
import { requiredText, type Routes } from '../server/api.ts'
import {
  chosenOwnHost,
  expireWork,
  hostStatusOf,
  queueHostCommand,
  runnerHosts,
  type RunnerHostRow,
} from '../agents/desktop-hosts.ts'
import { fieldsOf, rowsOf } from '../server/input.ts'
import { sharedModels } from '../agents/shared-models.ts'

/**
 * The order of the tests is the order of setup, and the first missing step wins. One host with a
 * ready provider but no shared model gives share_model, even if it has no repository either.
 */
function emptyStateOf(hosts: RunnerHostRow[], models: LocalRunnerModel[]) {
  if (!hosts.length) return 'open_desktop'
  if (!hosts.some(({ providers }) => providers.some(({ state }) => state === 'ready'))) return 'connect_model'
  if (!models.length) return 'share_model'
  return hosts.some(({ repositoryRefs }) => repositoryRefs.length) ? 'none' : 'link_repo'
}

const routes: Routes = (api) => {
  api.workspace.get('/local-runners/catalog', 'workspace.read', (call): LocalRunnerCatalog => {
    const hosts = rowsOf(call, runnerHosts(call.cloud))
    const models = sharedModels(call)
    return {
      hosts: hosts.map((host) => ({
        id: host.id,
        displayName: host.displayName,
        status: hostStatusOf(host),
        ownerName: accounts(call.cloud).get(host.ownerId)?.name ?? '',
        repositoryCount: host.repositoryRefs.length,
      })),
      models,
      groups: LOCAL_RUNNER_PROVIDERS.flatMap((provider) => {
        // Groups keep the order of LOCAL_RUNNER_PROVIDERS, and a provider without models gets no
        // group.
        const own = models.filter((model) => model.provider === provider)
        return own.length ? [{ provider, models: own }] : []
      }),
      emptyState: { kind: emptyStateOf(hosts, models) },
    }
  })

  api.workspace.post('/desktop/hosts/:hostId/commands', 'ai.use', (call) => {
    // Stale work is expired before the host is chosen and the new command is queued.
    expireWork(call.cloud)
    // The command goes to the id that this check returns, not to the raw one from the path.
    const { desktopHostId } = chosenOwnHost(call, call.params['hostId'])
    const { payload } = fieldsOf<{ payload: Record<string, unknown> }>(call.body, { payload: 'record?' })
    return queueHostCommand(call.cloud, {
      workspaceId: call.workspace.id,
      desktopHostId,
      type: requiredText(call.body, 'type'),
      payload: payload ?? {},
    })
  })
}
export default routes
