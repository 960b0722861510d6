import type { SessionUser } from '../../../api/session-user.ts'
import type { Workspace } from '../../../api/workspaces.ts'

/** A new workspace is set up by whoever may do that and has not been through it yet. */
export function isOnboardingDue(user: SessionUser | null, workspace: Workspace | null): boolean {
  if (!user || !workspace || user.onboardingCompletedAt !== null) return false
  const canConfigure = workspace.ownerId === user.id || workspace.myPermissions.includes('workspace.manage_settings')
  return canConfigure && !workspace.setupCompleted && !workspace.setupDismissed
}

export interface Situation {
  pathname: string
  /** What the address asks for with `?setup=`. */
  setup: string | null
  deferred: boolean
  /** The workspace whose guided set-up was asked for, and this one, as `<organization>/<workspace>`. */
  guided: string | null
  here: string
  due: boolean
  opened: boolean
}

/** Whether the set-up stands in place of the whole frame. */
export function showsOnboarding({ pathname, setup, deferred, guided, here, due, opened }: Situation): boolean {
  const describesProject = /\/new-project\/[^/]+\/?$/.test(pathname)
  if (deferred || describesProject || setup === 'local') return false
  return due || opened || guided === here || (setup === 'guided' && guided === null)
}
