import { useQueryClient } from '@tanstack/react-query'
import type { WorkspaceRole } from '../../api/roles.ts'
import {
  listWorkspaceMembers,
  removeWorkspaceMember,
  updateWorkspaceMemberRole,
  type WorkspaceMember,
} from '../../api/workspaces.ts'
import { rolesKey } from '../../contexts/member-rights.ts'
import { useOrgWorkspace } from '../../contexts/org-workspace.tsx'
import { useRosterChanges } from '../../contexts/workspace-members.ts'
import { useText } from '../../core/i18n.ts'
import { changeOnce, newestIn } from '../../ui/forms/change-once.ts'

type Who = Pick<WorkspaceMember, 'userId'>
export type MemberChange = Parameters<typeof updateWorkspaceMemberRole>[3]

const fits = (member: WorkspaceMember, change: MemberChange) =>
  Object.entries(change).every(([field, value]) => member[field as keyof WorkspaceMember] === value)

/**
 * Changes what somebody is in a workspace, or takes them out of it. Every screen that lists them shows how it ended,
 * whoever has done it, and whether or not an answer came.
 */
export function useMemberChanges(orgSlug: string, wsSlug: string) {
  const t = useText()
  const queries = useQueryClient()
  const { refreshWorkspaces } = useOrgWorkspace()
  const roster = useRosterChanges(orgSlug, wsSlug)
  const read = newestIn(roster.members, () => listWorkspaceMembers(orgSlug, wsSlug, true))
  const told = () => {
    roster.announce()
    // The person's own record tells what they may do, and whoever is refused may have lost a right.
    void refreshWorkspaces()
  }
  return {
    read,
    async change({ userId }: Who, change: MemberChange) {
      await changeOnce(() => updateWorkspaceMemberRole(orgSlug, wsSlug, userId, change), {
        read,
        isDone: (all) => all.some((one) => one.userId === userId && fits(one, change)),
        overtakenBy: (all) =>
          all.some((one) => one.userId === userId) ? undefined : t('api.workspaces.memberGoneMeanwhile'),
      }).finally(told)
      const roles = queries.getQueryData<WorkspaceRole[]>(rolesKey(orgSlug, wsSlug))
      const role = 'roleId' in change && roles?.find(({ id }) => id === change.roleId)
      const shown = { ...change, ...(role && { roleSlug: role.slug, roleName: role.name }) } as Partial<WorkspaceMember>
      roster.members.change((all) => all.map((one) => (one.userId === userId ? { ...one, ...shown } : one)))
    },
    async remove({ userId }: Who) {
      await changeOnce(() => removeWorkspaceMember(orgSlug, wsSlug, userId), {
        read,
        isDone: (all) => !all.some((one) => one.userId === userId),
      }).finally(told)
      roster.members.change((all) => all.filter((one) => one.userId !== userId))
    },
  }
}
