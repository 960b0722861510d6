/*
 * Works out who belongs to a workspace and what they may do there. A request's organization slug
 * leads to an organization, and user and workspace lead through `membershipOf` to a membership,
 * stored or made up for support. `permissionsOf` then turns the role of that membership into
 * permissions. The rows live in the tables of the given `Cloud`, so a change counts from the next
 * lookup on.
 */
import { findBySlug } from '../../renderer/core/slug.ts'
import { ROLE_PRESET_PERMISSIONS, type WorkspacePermission } from '../../renderer/api/permissions.ts'
import type { WorkspaceUiPreferences } from '../../renderer/api/workspace-preferences.ts'
import type { PilotageRole } from '../../renderer/api/workspaces.ts'
import type { Cloud } from './cloud.ts'

/** Organizations, workspaces and who belongs to them: what every route below a workspace asks first. */
export interface OrganizationRow {
  id: string
  name: string
  slug: string
  previousSlugs: string[]
  ownerId: string
  isPersonal: boolean
}

export interface WorkspaceRow {
  id: string
  name: string
  /**
   * Looked up together with `organizationId`, so two organizations can each have a workspace
   * `default`.
   */
  slug: string
  organizationId: string
  ownerId: string
  isPersonal: boolean
  locale: 'fr' | 'en'
  defaultPipelineId: string | null
  setupCompleted: boolean
  setupDismissed: boolean
}

export interface RoleRow {
  id: string
  workspaceId: string
  slug: string
  name: string
  description: string
  isSystem: boolean
  permissions: WorkspacePermission[]
}

export interface MembershipRow {
  id: string
  workspaceId: string
  userId: string
  /** A preset's slug, or that of a role of the workspace. */
  roleSlug: string
  pilotageRole?: PilotageRole
  joinedAt?: string
  uiPreferences?: Partial<WorkspaceUiPreferences>
}

/**
 * Opens no workspace by itself: `membershipOf` reads `memberships` and support accesses, not these
 * rows.
 */
export interface OrganizationMembershipRow {
  id: string
  organizationId: string
  userId: string
  role: 'owner' | 'admin' | 'member'
}

export const organizations = (cloud: Cloud) => cloud.table<OrganizationRow>('organizations')
/** By its address or a former one: what runs while the address changes still finds it. */
export const organizationAt = (cloud: Cloud, slug: string | undefined) => findBySlug(organizations(cloud).all(), slug)

export const organizationMembers = (cloud: Cloud) => cloud.table<OrganizationMembershipRow>('organizationMembers')
export const workspaces = (cloud: Cloud) => cloud.table<WorkspaceRow>('workspaces')
export const memberships = (cloud: Cloud) => cloud.table<MembershipRow>('memberships')
export const roles = (cloud: Cloud) => cloud.table<RoleRow>('roles')

/** An administrator of the platform who looks into somebody else's workspace, for a while and without writing. */
export interface SupportAccessRow {
  /** The administrator's. */
  id: string
  workspaceId: string
  /**
   * In milliseconds since the epoch, as it is compared with `Date.now()`.
   */
  expiresAt: number
}
export const supportAccesses = (cloud: Cloud) => cloud.table<SupportAccessRow>('supportAccesses')
/**
 * The id of a made-up membership, by which `inWorkspace` tells support from a member and refuses
 * with `supportAccess.readOnly`.
 */
export const SUPPORT = 'support-access'

/**
 * Expiry is checked on reading: a row that has run out may stay in the table and counts as none.
 */
export function supportAccessOf(cloud: Cloud, userId: string) {
  const access = supportAccesses(cloud).get(userId)
  return access && access.expiresAt > Date.now() ? access : undefined
}

export function membershipOf(cloud: Cloud, workspaceId: string, userId: string): MembershipRow | undefined {
  const own = memberships(cloud).find((row) => row.workspaceId === workspaceId && row.userId === userId)
  // A real membership wins over support access. Without any access the left side is undefined,
  // which differs from the workspace's id, so the result is undefined too.
  if (own || supportAccessOf(cloud, userId)?.workspaceId !== workspaceId) return own
  return { id: SUPPORT, workspaceId, userId, roleSlug: 'viewer' }
}

export function permissionsOf(cloud: Cloud, { workspaceId, roleSlug }: MembershipRow): readonly WorkspacePermission[] {
  // Presets come first, so a workspace's role can't redefine one by taking its slug.
  // `Object.hasOwn` keeps a slug like `constructor` from matching an inherited property.
  if (Object.hasOwn(ROLE_PRESET_PERMISSIONS, roleSlug))
    return ROLE_PRESET_PERMISSIONS[roleSlug as keyof typeof ROLE_PRESET_PERMISSIONS]
  // A role that is gone grants nothing, so its members are refused instead of causing an error.
  return roles(cloud).find((role) => role.workspaceId === workspaceId && role.slug === roleSlug)?.permissions ?? []
}

export const languageOf = (cloud: Cloud, workspaceId: string) => workspaces(cloud).get(workspaceId)?.locale ?? 'en'
