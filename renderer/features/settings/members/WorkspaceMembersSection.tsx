import { useMemberRights, useWorkspaceRoles } from '../../../contexts/member-rights.ts'
import { useWorkspaceMembers } from '../../../contexts/workspace-members.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { EmptyState } from '../../../ui/EmptyState.tsx'
import { PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { PeopleRows } from '../../../ui/people/PeopleRows.tsx'
import { AddMember } from './AddMember.tsx'
import { MemberRow } from './MemberRow.tsx'
import { PendingInvitationsSection } from './PendingInvitationsSection.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
}

/** Who belongs to the workspace and as what; whoever manages members takes people in and out here. */
export function WorkspaceMembersSection({ orgSlug, wsSlug }: Props) {
  const t = useText()
  const members = useWorkspaceMembers(orgSlug, wsSlug)
  const roles = useWorkspaceRoles(orgSlug, wsSlug)
  const rights = useMemberRights(roles.data)
  const error = members.error ?? roles.error
  const failure = error ? safeErrorMessage(error, t('api.workspaces.fetchMembersError')) : ''
  const retry = () => Promise.all([members.refetch(), roles.refetch()])
  if ((!members.data && members.error) || (!roles.data && roles.error))
    return <PaneFailed description={failure} onRetry={retry} />
  if (!members.data || !roles.data) return <PaneLoading label={t('members.loading')} />
  const peopleFirst = members.data.toSorted((one, other) => Number(one.isAgent) - Number(other.isAgent))
  return (
    <div className="grid gap-5">
      {failure && (
        <RetryCallout onRetry={retry} isRetrying={members.isFetching || roles.isFetching}>
          {failure}
        </RetryCallout>
      )}
      {/* Above: below hundreds of members nobody would find it. */}
      {rights.canManage && (
        <>
          <AddMember orgSlug={orgSlug} wsSlug={wsSlug} roles={roles.data} />
          <PendingInvitationsSection orgSlug={orgSlug} wsSlug={wsSlug} />
        </>
      )}
      {members.data.length === 0 ? (
        <EmptyState title={t('members.emptyTitle')} description={t('members.emptyDescription')} />
      ) : (
        <PeopleRows people={peopleFirst} rowHeight={57} className="divide-y divide-line rounded-lg border border-line">
          {(member) => (
            <MemberRow
              orgSlug={orgSlug}
              wsSlug={wsSlug}
              member={member}
              roles={roles.data}
              mayChange={rights.mayChange(member)}
            />
          )}
        </PeopleRows>
      )}
    </div>
  )
}
