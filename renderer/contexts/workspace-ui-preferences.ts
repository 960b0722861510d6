import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import type { WorkspacePermission } from '../api/permissions.ts'
import {
  DEFAULT_WORKSPACE_UI_PREFERENCES,
  isWorkspaceModuleVisible,
  type WorkspaceModule,
  type WorkspaceUiPreferences,
} from '../api/workspace-preferences.ts'
import {
  getWorkspace,
  getWorkspaceUiPreferences,
  updateWorkspaceUiPreferences,
  type Workspace,
} from '../api/workspaces.ts'
import { safeErrorMessage } from '../core/errors.ts'
import { text } from '../core/i18n.ts'
import { sendAgainIfLost } from '../core/send-again.ts'
import { useOptionalOrgWorkspace } from './org-workspace.tsx'
import { readLastOrgWorkspace } from './session/last-workspace.ts'

type Known = Pick<Workspace, 'name' | 'myPermissions' | 'myUiPreferences'>

/** What is known of the workspace already needs no asking for; its preferences may have changed elsewhere. */
async function load(orgSlug: string, wsSlug: string, known: Known | null | undefined): Promise<Known> {
  if (!known?.myPermissions.length) return getWorkspace(orgSlug, wsSlug)
  return { ...known, myUiPreferences: await getWorkspaceUiPreferences(orgSlug, wsSlug) }
}

/**
 * How the person arranged the current workspace, or, outside of any, the last one. Every screen that asks sees the
 * same answer.
 */
export function useWorkspaceUiPreferences() {
  const place = useOptionalOrgWorkspace()
  const current = place?.currentWorkspace
  const pair =
    place?.currentOrg && current
      ? { orgSlug: place.currentOrg.slug, wsSlug: current.slug }
      : (readLastOrgWorkspace() ?? { orgSlug: '', wsSlug: '' })
  const { orgSlug, wsSlug } = pair
  const queries = useQueryClient()
  const queryKey = ['workspace-ui-preferences', orgSlug, wsSlug, current?.myPermissions]
  const query = useQuery({
    queryKey,
    queryFn: () => load(orgSlug, wsSlug, current),
    enabled: Boolean(orgSlug && wsSlug),
  })
  // What the person may do doesn't hang on how they arranged the place, nor wait for it.
  const known: Known | undefined = query.data ?? current ?? undefined
  const prefs = known?.myUiPreferences ?? DEFAULT_WORKSPACE_UI_PREFERENCES
  const permissions: readonly WorkspacePermission[] = known?.myPermissions ?? []

  /** Of the given preferences, those that a change is about: others may be changing too. */
  const show = (given: WorkspaceUiPreferences, changes: Partial<WorkspaceUiPreferences>) => {
    const changed = Object.fromEntries(Object.entries(given).filter(([name]) => name in changes))
    queries.setQueryData<Known>(
      queryKey,
      (before = known) =>
        before && {
          ...before,
          myUiPreferences: { ...DEFAULT_WORKSPACE_UI_PREFERENCES, ...before.myUiPreferences, ...changed },
        },
    )
  }
  const save = useMutation({
    mutationFn: (changes: Partial<WorkspaceUiPreferences>) =>
      sendAgainIfLost(() => updateWorkspaceUiPreferences(orgSlug, wsSlug, changes)),
    onMutate: (changes) => {
      void queries.cancelQueries({ queryKey })
      show({ ...prefs, ...changes }, changes)
      return prefs
    },
    onSuccess: (saved, changes) => show(saved, changes),
    onError: (_error, changes, before) => before && show(before, changes),
  })

  const message = query.error
    ? safeErrorMessage(query.error, text('api.workspaces.fetchUiPreferencesError'))
    : save.error && safeErrorMessage(save.error, text('api.workspaces.updateUiPreferencesError'))
  const [firstChanged = 'showPipelines'] = Object.keys(save.variables ?? {}) as (keyof WorkspaceUiPreferences)[]
  return {
    ...pair,
    workspaceName: current?.name ?? known?.name ?? null,
    prefs,
    permissions,
    can: (permission: WorkspacePermission) => permissions.includes(permission),
    isModuleVisible: (module: WorkspaceModule) => isWorkspaceModuleVisible(permissions, prefs, module),
    loading: query.isFetching,
    /** The preference on its way to the cloud. */
    saving: save.isPending ? firstChanged : null,
    error: message,
    update(changes: Partial<WorkspaceUiPreferences>) {
      if (orgSlug && wsSlug) save.mutate(changes)
    },
    reload: () => void query.refetch(),
  }
}
