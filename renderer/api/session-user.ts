import type { DesktopSession } from '../../shared/bridge/session.ts'
import { isWorkspaceSlug } from '../core/slug.ts'

export interface UserPreferences {
  autoMarkNotificationsReadOnOpen: boolean
  autoMarkAiTasksReadOnOpen: boolean
  productUpdatesEmailEnabled: boolean
  lastOrgSlug: string | null
  lastWsSlug: string | null
}

export const DEFAULT_USER_PREFERENCES: UserPreferences = {
  autoMarkNotificationsReadOnOpen: true,
  autoMarkAiTasksReadOnOpen: true,
  productUpdatesEmailEnabled: true,
  lastOrgSlug: null,
  lastWsSlug: null,
}

/** The signed-in account as the page keeps it. */
export interface SessionUser {
  id: string
  email: string
  name: string
  jobTitle?: string
  language?: 'fr' | 'en'
  pilotageRole?: string
  emailVerified: boolean
  twoFactorEnabled: boolean
  /** False for an account that came through Google or GitHub and never set a password. */
  hasPassword: boolean
  isSuperAdmin?: boolean
  onboardingCompletedAt: string | null
  preferences: UserPreferences
}

/** The preferences of a user object: the defaults stand in for whatever is missing or broken. */
export function getUserPreferences(user: { preferences?: unknown } | null | undefined): UserPreferences {
  const stored = (user?.preferences ?? {}) as Record<string, unknown>
  const flag = (name: 'autoMarkNotificationsReadOnOpen' | 'autoMarkAiTasksReadOnOpen' | 'productUpdatesEmailEnabled') =>
    typeof stored[name] === 'boolean' ? stored[name] : DEFAULT_USER_PREFERENCES[name]
  const slug = (value: unknown) => (isWorkspaceSlug(value) ? value : null)
  return {
    autoMarkNotificationsReadOnOpen: flag('autoMarkNotificationsReadOnOpen'),
    autoMarkAiTasksReadOnOpen: flag('autoMarkAiTasksReadOnOpen'),
    productUpdatesEmailEnabled: flag('productUpdatesEmailEnabled'),
    lastOrgSlug: slug(stored['lastOrgSlug']),
    lastWsSlug: slug(stored['lastWsSlug']),
  }
}

/** What isn't told of an account asks nothing of its owner. */
const tellingNothing = (user: Partial<SessionUser>) => ({
  emailVerified: user.emailVerified ?? true,
  twoFactorEnabled: user.twoFactorEnabled ?? false,
  hasPassword: user.hasPassword ?? true,
  preferences: getUserPreferences(user),
})

/** An account as the cloud sends it. */
export const withPreferences = (user: SessionUser): SessionUser => ({ ...user, ...tellingNothing(user) })

/** The account of the desktop's session: the fields of the record and no others. */
export function sessionUserFromDesktop(session: DesktopSession | null | undefined): SessionUser | null {
  const user = session?.user as Partial<SessionUser> | null | undefined
  if (!user) return null
  const { id, email, name, jobTitle, language, pilotageRole, isSuperAdmin } = user
  return {
    ...({ id, email, name, jobTitle, language, pilotageRole, isSuperAdmin } as SessionUser),
    ...tellingNothing(user),
    onboardingCompletedAt: user.onboardingCompletedAt ?? null,
  }
}
