/*
 * Gathers the models that each computer shares into one list with an entry per model. The hosts
 * that rowsOf gives for the call are walked once, and a map keyed by provider and value collects
 * the entries, to which each host adds itself. Count, selectability and reason are worked out
 * again after each addition, so the order of hosts doesn't change whether a model can be chosen.
 */
import type { LocalRunnerModel } from '../../renderer/api/local-runners.ts'
import { accounts } from '../server/accounts.ts'
import type { WorkspaceCall } from '../server/api.ts'
import { hostStatusOf, runnerHosts, type RunnerHostRow } from './desktop-hosts.ts'
import { rowsOf } from '../server/input.ts'

/**
 * Null means online; any other status serves as the reason code itself.
 */
const reasonOf = (host: RunnerHostRow) => {
  const status = hostStatusOf(host)
  return status === 'online' ? null : status
}

/** The models that computers share with the workspace, each once, with the computers that offer it. */
export function sharedModels(call: WorkspaceCall): LocalRunnerModel[] {
  const models = new Map<string, LocalRunnerModel>()
  for (const host of rowsOf(call, runnerHosts(call.cloud)))
    for (const { provider, value } of host.sharedModels) {
      // The host's provider may not list a shared model: then its value becomes the label and its
      // capabilities stay empty.
      const known = host.providers.find((entry) => entry.provider === provider)?.models
      const option = known?.find((entry) => entry.value === value)
      const key = `${provider}:${value}`
      // The first host to offer a model settles its label, capabilities and efforts; later ones
      // only join its hosts.
      const model = models.get(key) ?? {
        provider,
        value,
        label: option?.label ?? value,
        capabilities: option?.capabilities ?? {},
        selectable: false,
        machineCount: 0,
        supportedReasoningEfforts: option?.supportedReasoningEfforts ?? [],
        hosts: [],
      }
      const reasonCode = reasonOf(host)
      model.hosts.push({
        hostId: host.id,
        displayName: host.displayName,
        selectable: !reasonCode,
        reasonCode,
        isMine: host.ownerId === call.user.id,
        ownerName: accounts(call.cloud).get(host.ownerId)?.name ?? '',
      })
      model.machineCount = model.hosts.filter(({ selectable }) => selectable).length
      model.selectable = model.machineCount > 0
      // One online host is enough to clear the reason: one that is away and one online give
      // machineCount 1 and null. With none online, the reason of the host walked last stays.
      model.unavailableReasonCode = model.selectable ? null : reasonCode
      models.set(key, model)
    }
  return [...models.values()]
}
