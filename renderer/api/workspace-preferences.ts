import type { WorkspacePermission } from './permissions.ts'

/** How one person arranges one workspace. */
export interface WorkspaceUiPreferences {
  showPipelines: boolean
  showKnowledge: boolean
  showTeam: boolean
  lastChatSpaceId: string | null
  lastChatSpaceGroup: 'channels' | 'dms' | null
}

export const DEFAULT_WORKSPACE_UI_PREFERENCES: WorkspaceUiPreferences = {
  showPipelines: true,
  showKnowledge: true,
  showTeam: true,
  lastChatSpaceId: null,
  lastChatSpaceGroup: null,
}

const IDENTIFIER = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i

/** Whatever was stored, as a complete record: only a plain `false` hides a module. */
export function normalizeWorkspaceUiPreferences(value: unknown): WorkspaceUiPreferences {
  const stored = (value ?? {}) as Record<string, unknown>
  const { lastChatSpaceId: id, lastChatSpaceGroup: group } = stored
  return {
    showPipelines: stored['showPipelines'] !== false,
    showKnowledge: stored['showKnowledge'] !== false,
    showTeam: stored['showTeam'] !== false,
    lastChatSpaceId: typeof id === 'string' && IDENTIFIER.test(id) ? id : null,
    lastChatSpaceGroup: group === 'channels' || group === 'dms' ? group : null,
  }
}

const MODULES = {
  pipelines: { permission: 'pipeline.read', flag: 'showPipelines' },
  knowledge: { permission: 'document.read', flag: 'showKnowledge' },
  team: { permission: 'workspace.read', flag: 'showTeam' },
} as const
export type WorkspaceModule = keyof typeof MODULES

/** A module shows for whoever may read it and has not hidden it. */
export function isWorkspaceModuleVisible(
  permissions: readonly WorkspacePermission[],
  preferences: WorkspaceUiPreferences,
  module: WorkspaceModule,
): boolean {
  const { permission, flag } = MODULES[module]
  return permissions.includes(permission) && preferences[flag]
}
