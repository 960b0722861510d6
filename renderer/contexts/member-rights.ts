import { useQuery } from '@tanstack/react-query'
import { use } from 'react'
import { ROLE_PRESET_PERMISSIONS, SENSITIVE_PERMISSIONS, type WorkspacePermission } from '../api/permissions.ts'
import { listRoles, type WorkspaceRole } from '../api/roles.ts'
import type { MemberRole, WorkspaceMember } from '../api/workspaces.ts'
import { useText } from '../core/i18n.ts'
import { AuthContext } from './auth.tsx'
import { roleLabel, usePermissions } from './permissions.ts'

/** The one list of a workspace's roles, for every screen that offers or shows them. */
export const rolesKey = (orgSlug: string, wsSlug: string) => ['workspace-roles', orgSlug, wsSlug]

export const useWorkspaceRoles = (orgSlug: string, wsSlug: string) =>
  useQuery({
    queryKey: rolesKey(orgSlug, wsSlug),
    queryFn: () => listRoles(orgSlug, wsSlug),
    refetchOnMount: 'always',
    // No event tells of what others change.
    refetchOnWindowFocus: true,
  })

interface Giver {
  permissions: readonly WorkspacePermission[]
  isOwner: boolean
}
type Given = Pick<WorkspaceRole, 'slug' | 'isSystem' | 'permissions'>

const isPreset = (slug: string): slug is keyof typeof ROLE_PRESET_PERMISSIONS =>
  Object.hasOwn(ROLE_PRESET_PERMISSIONS, slug)

/** Nobody gives a role that can do more than they can themselves, and only owners give sensitive permissions. */
export function isAssignableRole({ slug, isSystem, permissions }: Given, giver: Giver): boolean {
  const needed = isSystem && isPreset(slug) ? ROLE_PRESET_PERMISSIONS[slug] : permissions
  return (
    needed.every((permission) => giver.permissions.includes(permission)) &&
    (giver.isOwner || !needed.some((permission) => SENSITIVE_PERMISSIONS.includes(permission)))
  )
}

type Held = Pick<WorkspaceMember, 'role' | 'roleId' | 'roleSlug' | 'roleName'>

export const roleOfMember = ({ role, roleId }: Pick<Held, 'role' | 'roleId'>, roles: readonly WorkspaceRole[]) =>
  roles.find(({ id, slug }) => (roleId ? id === roleId : slug === role))

/** What a member's role is called. */
export const memberRoleLabel = ({ role, roleSlug, roleName }: Held) =>
  roleLabel(roleSlug || (roleName ? undefined : role), roleName)

const isOwnerRole = ({ slug, isSystem }: Given) => isSystem && slug === 'owner'

/** What a role is called in a list of roles. */
export const nameOfRole = ({ isSystem, slug, name }: Pick<WorkspaceRole, 'isSystem' | 'slug' | 'name'>) =>
  roleLabel(isSystem ? slug : undefined, name)

const roleOptions = (roles: readonly WorkspaceRole[]) =>
  roles.map((role) => ({ value: role.id, label: nameOfRole(role) }))

/** A role as the cloud takes it: by its id, or by the name of a built-in one where no role is known. */
export const toMemberRole = (value: string, roles: readonly WorkspaceRole[]) =>
  roles.some(({ id }) => id === value) ? { roleId: value } : { role: value }

/**
 * Whose membership the person may change here, and which roles they may give. It decides what the settings, the menus
 * and the panels offer, and the cloud checks it again.
 */
export function useMemberRights(roles: readonly WorkspaceRole[] = []) {
  const { can, permissions, isOwner } = usePermissions()
  const ownId = use(AuthContext)?.user?.id
  const canManage = can('workspace.manage_members')
  const assignable = roles.filter((role) => isAssignableRole(role, { permissions, isOwner }))
  return {
    canManage,
    isOwner,
    /** In the order of the given ones. */
    assignable,
    mayChange(member: Held & Pick<WorkspaceMember, 'userId' | 'isAgent'>) {
      if (!canManage || member.isAgent || member.userId === ownId) return false
      const role = roleOfMember(member, roles)
      return role ? assignable.includes(role) : isOwner
    },
  }
}

/** The roles that the person may give, to somebody new and to members. Nobody begins as an owner. */
export function useRoleChoices(roles: readonly WorkspaceRole[] = []) {
  const t = useText()
  const { assignable, isOwner } = useMemberRights(roles)
  const options = roles.length
    ? roleOptions(assignable.filter((role) => !isOwnerRole(role)))
    : (['member', 'admin'] as const)
        .filter((slug) => slug === 'member' || isOwner)
        .map((slug) => ({ value: slug, label: t(`team.members.role.${slug}`) }))
  const usual = roles.find(({ slug }) => slug === 'member')?.id ?? 'member'
  const standard = options.some(({ value }) => value === usual) ? usual : (options[0]?.value ?? usual)
  return {
    options,
    /** For somebody who is a member already. */
    memberOptions: roles.length ? roleOptions(assignable) : options,
    /** The chosen role as long as it is offered, else the usual one. */
    pick: (chosen: string | null) => (options.some(({ value }) => value === chosen) ? chosen! : standard),
    toRole: (value: string): MemberRole => toMemberRole(value, roles),
  }
}
