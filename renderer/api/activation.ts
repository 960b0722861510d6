import type { LocalRunnerProvider } from '../../shared/runners.ts'
import { callJson, inWorkspace } from './client.ts'

/** How far the guided set-up of working on this computer has come. */
export interface Activation {
  desktop: {
    hosts: { id: string; acceptsMissions: boolean; apps: { provider: LocalRunnerProvider; state: string }[] }[]
    models: { provider: LocalRunnerProvider; value: string; hosts: { hostId: string; selectable: boolean }[] }[]
    connectionCommands: {
      hostId: string
      type: string
      provider: LocalRunnerProvider
      status: 'queued' | 'claimed' | 'completed' | 'failed' | 'expired'
      expiresAt: string
    }[]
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

export const fetchActivation = (orgSlug: string, wsSlug: string) =>
  callJson<Activation>('GET', inWorkspace(orgSlug, wsSlug)`/activation`, FALLBACK)

export const connectLocalApp = (orgSlug: string, wsSlug: string, hostId: string, provider: LocalRunnerProvider) =>
  callJson<unknown>('POST', inWorkspace(orgSlug, wsSlug)`/activation/local-app/connection`, FALLBACK, {
    json: { hostId, provider },
  })

export const createLocalAgent = (orgSlug: string, wsSlug: string, input: LocalAgentInput) =>
  callJson<{ agentId: string; projectId: string }>(
    'POST',
    inWorkspace(orgSlug, wsSlug)`/activation/local-agent`,
    FALLBACK,
    { json: input },
  )

/** Whether an agent can work in a repository of the project, and what is missing if not. */
export const checkMissionPrerequisites = (orgSlug: string, wsSlug: string, agentId: string, projectId: string) =>
  callJson<{ ready: boolean; blockers: { code: string }[] }>(
    'POST',
    inWorkspace(orgSlug, wsSlug)`/activation/mission-prerequisites`,
    FALLBACK,
    {
      json: {
        agentId,
        projectId,
        requiredToolIds: ['repo.read', 'repo.write', 'terminal.exec'],
        requiresRepository: true,
      },
    },
  )
