/*
 * Reads which models the workspace's computers offer, and passes commands to those computers
 * through the server. A command is queued for one host, listed for that host, claimed by its id,
 * and then closed with either a result or an error. Nothing is kept here between calls, so the
 * caller carries the host and command ids from one step to the next.
 */
import type { HostCommand } from '../../shared/missions.ts'
import type { LocalRunnerProvider } from '../../shared/runners.ts'
import { callJson, callList, workspaceApiPath } from './client.ts'
import { filling } from './plain-parts.ts'

export interface LocalRunnerModelHost {
  hostId: string
  displayName: string
  selectable: boolean
  reasonCode?: string | null
  isMine: boolean
  ownerName: string
}

export interface LocalRunnerModel {
  provider: LocalRunnerProvider
  value: string
  label: string
  /**
   * Each flag is optional, so a missing one reads as undefined and not as a stated no. Compare
   * `repoEdits` with false to tell the two apart.
   */
  capabilities: {
    reasoning?: boolean
    imageInput?: boolean
    imageGeneration?: boolean
    imageEditing?: boolean
    /** False for a model that can only answer. */
    repoEdits?: boolean
  }
  selectable: boolean
  unavailableReasonCode?: string | null
  machineCount: number
  supportedReasoningEfforts?: { effort: string }[]
  hosts: LocalRunnerModelHost[]
}

/** What the computers of the workspace offer to run agents with. */
export interface LocalRunnerCatalog {
  hosts: { id: string; displayName: string; status: string; ownerName: string; repositoryCount: number }[]
  groups: { provider: LocalRunnerProvider; models: LocalRunnerModel[] }[]
  models: LocalRunnerModel[]
  emptyState: { kind: 'open_desktop' | 'share_model' | 'link_repo' | 'connect_model' | 'none' }
}

const fillGroup = filling<LocalRunnerCatalog['groups'][number]>({ models: [] })

export async function getLocalRunnerCatalog(org: string, ws: string) {
  const catalog = await callJson<LocalRunnerCatalog>(
    'GET',
    workspaceApiPath(org, ws)`/local-runners/catalog`,
    'api.agents.fetchLocalModelsError',
    { lists: ['hosts', 'models'], plain: { groups: [] } },
  )
  // What fillGroup returns is dropped by forEach, so the filling has to happen on the group
  // itself. The `plain` option above stands in an empty list for missing groups, without which
  // this line would throw.
  catalog.groups.forEach(fillGroup)
  return catalog
}

/** Queues a command for one of the workspace's computers. */
export const createDesktopHostCommand = (
  org: string,
  ws: string,
  hostId: string,
  command: { type: string; payload: Record<string, unknown> },
) =>
  callJson<HostCommand>(
    'POST',
    workspaceApiPath(org, ws)`/desktop/hosts/${hostId}/commands`,
    'api.agents.createDesktopCommandError',
    { json: command },
  )

/**
 * Listing, claiming and closing go through `desktop/local-runners`, while queueing goes through
 * `desktop/hosts`; the two paths are not interchangeable here.
 */
export const listDesktopCommands = (org: string, ws: string, hostId: string) =>
  callList<HostCommand>(
    'GET',
    workspaceApiPath(org, ws)`/desktop/local-runners/${hostId}/commands`,
    'api.agents.fetchDesktopCommandsError',
  )

export const claimDesktopCommand = (org: string, ws: string, hostId: string, commandId: string) =>
  callJson<HostCommand>(
    'POST',
    workspaceApiPath(org, ws)`/desktop/local-runners/${hostId}/commands/${commandId}/claim`,
    'api.agents.claimDesktopCommandError',
  )

/**
 * With no result given, the body is still `{ result: {} }`, so the key is there even for a command
 * that has nothing to report.
 */
export const completeDesktopCommand = (
  org: string,
  ws: string,
  hostId: string,
  commandId: string,
  result: Record<string, unknown> = {},
) =>
  callJson<unknown>(
    'POST',
    workspaceApiPath(org, ws)`/desktop/local-runners/${hostId}/commands/${commandId}/complete`,
    'api.agents.completeDesktopCommandError',
    { json: { result } },
  )

export const failDesktopCommand = (org: string, ws: string, hostId: string, commandId: string, error: string) =>
  callJson<unknown>(
    'POST',
    workspaceApiPath(org, ws)`/desktop/local-runners/${hostId}/commands/${commandId}/fail`,
    'api.agents.failDesktopCommandError',
    { json: { error } },
  )
