import type { WorkspaceMember } from '../../../api/workspaces.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { useProjectAbilities } from '../../../contexts/project-abilities.ts'
import { useRosterChanges } from '../../../contexts/workspace-members.ts'
import { useText } from '../../../core/i18n.ts'
import { PanelLoading } from '../../../shell/panels/PanelLoading.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { displayName } from '../../../ui/people/assignees.ts'
import { MemberDetailPanel } from '../../dashboard/public.ts'
import { useProjectData } from '../../projects/public.ts'
import { useMembers } from './desk.ts'
import { useDirectory } from './directory.ts'
import { isAgentMember } from './MemberRow.tsx'
import { useRemovalQuestion } from './removal.ts'

interface Props {
  userId: string
  onRemoved(): void
}

/** A person of the project, as the workspace knows them. */
export function ProjectMemberDetail({ userId, onRemoved }: Props) {
  const t = useText()
  const { user } = useAuth()
  const { editProject } = useProjectAbilities()
  const { orgSlug, wsSlug, isOwner } = useProjectData()
  const { members, remove } = useMembers()
  const roster = useRosterChanges(orgSlug, wsSlug)
  const directory = useDirectory()
  const question = useRemovalQuestion()
  const known = directory.members.data?.find((member) => member.userId === userId)
  const inProject = members.find((member) => member.userId === userId)
  // Waits only while the directory may still bring the person. Once it has answered or failed, the
  // code goes on with the project's data.
  if (!known && directory.members.isPending) return <PanelLoading />

  const role = inProject?.role === 'owner' ? 'owner' : 'member'
  // Without either source the userId serves as name and the email is empty. The workspace role is
  // unknown here, so the project role is used, with anything but owner becoming member.
  const member: WorkspaceMember = known ?? {
    userId,
    email: inProject?.email ?? '',
    name: inProject ? displayName(inProject) : userId,
    jobTitle: inProject?.jobTitle ?? null,
    isAgent: inProject ? isAgentMember(inProject) : false,
    role,
    roleSlug: role,
    roleName: '',
    pilotageRole: 'viewer',
  }
  // Asks for an owner with edit rights and for a plain member who is neither an agent nor the user
  // themselves. The role test also fails for somebody outside the project, so inProject is sure to
  // exist where question needs it.
  const isRemovable =
    isOwner && editProject && inProject?.role === 'member' && !isAgentMember(inProject) && userId !== user?.id
  return (
    <div className="grid gap-4">
      {directory.error && (
        <Callout tone="warning" role="alert">
          {directory.error}
        </Callout>
      )}
      <MemberDetailPanel
        key={userId}
        member={member}
        orgSlug={orgSlug}
        wsSlug={wsSlug}
        currentUserId={user?.id}
        onUpdated={roster.announce}
        onRemoved={onRemoved}
        removal={
          isRemovable
            ? {
                label: t('projectModals.removeFromProject'),
                question: question(inProject),
                remove: () => remove(userId),
              }
            : null
        }
      />
    </div>
  )
}
