import type { LocalRunnerProvider } from '../../shared/runners.ts'
import { callJson, workspaceApiPath } from './client.ts'
import { filling } from './plain-parts.ts'

/** A computer of the user. Its id is the one that the desktop's sync answers. */
export interface ActivationHost {
  id: string
  displayName: string
  status: 'online' | 'paused' | 'offline'
  acceptsMissions: boolean
  /** An app that is neither `ready` nor `missing` needs a sign-in. */
  apps: { provider: LocalRunnerProvider; label: string; state: string }[]
}

/** What a computer was asked to do, such as `connect_local_runner`. */
export interface ActivationConnectionCommand {
  hostId: string
  type: string
  /** Missing where the command concerns no app. */
  provider?: LocalRunnerProvider | undefined
  status: 'queued' | 'claimed' | 'completed' | 'failed' | 'expired'
  expiresAt: string
  error: string | null
}

/** How far the guided set-up of working on this computer has come. */
export interface WorkspaceActivation {
  desktop: {
    hosts: ActivationHost[]
    models: {
      provider: LocalRunnerProvider
      value: string
      label: string
      hosts: { hostId: string; selectable: boolean }[]
    }[]
    /** The newest first. */
    connectionCommands: ActivationConnectionCommand[]
    downloadUrl: string
  }
  /** A project that somebody began to describe and left. */
  pendingBrief?: { projectId: string; draftId: string; projectName: string }
}

export interface LocalAgentInput {
  hostId: string
  provider: LocalRunnerProvider
  model: string
  projectId: string
  name: string
}

const FALLBACK = 'activation.errors.request'

const fillModel = filling<WorkspaceActivation['desktop']['models'][number]>({ label: '', hosts: [] })
const fillHost = filling<ActivationHost>({ displayName: '', apps: [] })

export async function fetchActivation(orgSlug: string, wsSlug: string) {
  const activation = await callJson<WorkspaceActivation>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/activation`,
    FALLBACK,
    {
      lists: ['desktop.hosts', 'desktop.models', 'desktop.connectionCommands'],
    },
  )
  activation.desktop.models.forEach(fillModel)
  activation.desktop.hosts.forEach(fillHost)
  return activation
}

export const connectLocalApp = (orgSlug: string, wsSlug: string, hostId: string, provider: LocalRunnerProvider) =>
  callJson<unknown>('POST', workspaceApiPath(orgSlug, wsSlug)`/activation/local-app/connection`, FALLBACK, {
    json: { hostId, provider },
  })

export const createLocalAgent = (orgSlug: string, wsSlug: string, input: LocalAgentInput) =>
  callJson<{ agentId: string; projectId: string }>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/activation/local-agent`,
    FALLBACK,
    { json: input },
  )

/** Whether an agent can work in a repository of the project, and what is missing if not. */
export const checkMissionPrerequisites = (orgSlug: string, wsSlug: string, agentId: string, projectId: string) =>
  callJson<{ ready: boolean; blockers: { code: string }[] }>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/activation/mission-prerequisites`,
    FALLBACK,
    {
      plain: { blockers: [] },
      json: {
        agentId,
        projectId,
        requiredToolIds: ['repo.read', 'repo.write', 'terminal.exec'],
        requiresRepository: true,
      },
    },
  )
