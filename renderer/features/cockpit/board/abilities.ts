/*
 * Works out what the signed-in person may do with cockpit views, from permissions, authorship and
 * whether the view is shared. Support access to the current workspace overrides all of this and
 * allows nothing.
 */
import type { CockpitView } from '../../../api/cockpit-views.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { useOptionalOrgWorkspace } from '../../../contexts/org-workspace.tsx'
import { useOptionalPermissions } from '../../../contexts/permissions.ts'
import { useSupportAccess } from '../../../contexts/support-access.tsx'

type Known = Pick<CockpitView, 'visibility' | 'createdById'>

export interface CockpitViewAbilities {
  create: boolean
  edit(view: Known): boolean
  remove(view: Known): boolean
  /** Publishing a personal view, or taking a shared one back. */
  share(view: Known): boolean
}

const NONE: CockpitViewAbilities = { create: false, edit: () => false, remove: () => false, share: () => false }

/** What the person may do with the views of a cockpit. Whoever helps from outside only looks. */
export function useCockpitAbilities(): CockpitViewAbilities {
  const { can } = useOptionalPermissions()
  const { user } = useAuth()
  const workspaceId = useOptionalOrgWorkspace()?.currentWorkspace?.id
  const support = useSupportAccess()?.currentSupportAccess
  // Support for another workspace changes nothing here: the ids have to match.
  if (support && support.workspace.id === workspaceId) return NONE
  const isOwn = ({ createdById }: Known) => createdById === user?.id
  const isShared = ({ visibility }: Known) => visibility === 'shared'
  return {
    create: can('cockpit.view.edit_own'),
    // Being the author does not help with a shared view, which needs the permission. A personal
    // view is open to its author without one.
    edit: (view) => (isShared(view) ? can('cockpit.view.edit_shared') : isOwn(view)),
    remove: (view) => isOwn(view) && (!isShared(view) || can('cockpit.view.publish')),
    // The present state picks the permission: publishing needs one, taking back the other, and
    // both need the author.
    share: (view) => isOwn(view) && can(isShared(view) ? 'cockpit.view.edit_shared' : 'cockpit.view.publish'),
  }
}
