/*
 * Lists the people of an organization and lets those with the right add somebody, change a role or
 * start a removal. OrgMembersSection loads the list and renders a row for each person;
 * MemberControls is added to the rows that mayChangeMember allows. Both use the same members hook,
 * so a changed role is written into the list the rows come from. A removal is merely passed up
 * through onRemove, as the question is asked elsewhere.
 */
import { UserMinus } from 'lucide-react'
import { useState } from 'react'
import {
  addOrganizationMember,
  listOrganizationMembers,
  updateOrganizationMemberRole,
  type Organization,
  type OrganizationMember,
  type OrganizationRole,
} from '../../../api/organizations.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { isAt, withId } from '../../../shell/members/member-once.ts'
import { useSerializedOptimisticValue } from '../../../ui/behaviour/useSerializedOptimisticValue.ts'
import { Button } from '../../../ui/Button.tsx'
import { EmptyState } from '../../../ui/EmptyState.tsx'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { PeopleRows } from '../../../ui/people/PeopleRows.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { AddByEmail } from '../frame/AddByEmail.tsx'
import { PersonRow } from '../frame/PersonRow.tsx'
import { useOrganizationMembers } from './data.ts'
import { isManager, mayChangeMember, OrgRoleBadge, orgRoleOptions } from './roles.tsx'

interface RowProps {
  organization: Organization
  member: OrganizationMember
  onRemove(): void
}

function MemberControls({ organization, member, onRemove }: RowProps) {
  const t = useText()
  const { addNotification } = useNotifications()
  const { list, read } = useOrganizationMembers(organization)
  const name = member.name || member.email
  // The choices depend on the organization. With a single one there is nothing to choose, and the
  // select is left out below.
  const options = orgRoleOptions(t, organization)
  // The select shows the chosen role before the server has confirmed it. The callback does not
  // throw on failure: it tells the person and resolves to false, and to true once the role is
  // stored.
  const [role, setRole] = useSerializedOptimisticValue<OrganizationRole>(member.role, async (next) => {
    try {
      await changeOnce(() => updateOrganizationMemberRole(organization.slug, member.userId, next), {
        read,
        // Done means that this member is listed with the wanted role; being listed is not enough.
        isDone: (all) => all.some(({ userId, role: now }) => userId === member.userId && now === next),
        // A member who is still listed gives undefined, whatever the role. One who has vanished
        // from the list gives a message with the name, as there is no longer a role to change.
        overtakenBy: (all) =>
          all.some(({ userId }) => userId === member.userId) ? undefined : t('orgSettings.error.memberGone', { name }),
      })
    } catch (error) {
      const message = safeErrorMessage(error, t('api.organizations.updateMemberRoleError'))
      addNotification({ type: 'error', message })
      return false
    }
    // Only the matching row is replaced by a copy with the new role. This is reached after success
    // alone, so a refused change never gets into the list.
    list.change((all) => all.map((one) => (one.userId === member.userId ? { ...one, role: next } : one)))
    addNotification({ type: 'success', message: t('orgSettings.notification.roleChanged', { name }) })
    return true
  })
  return (
    <>
      {options.length > 1 && (
        <SelectField<OrganizationRole>
          ariaLabel={t('members.roleOf', { name })}
          value={role}
          options={options}
          className="w-40"
          triggerClassName="quillon-input quillon-input-compact"
          onChange={(next) => next !== role && setRole(() => next)}
        />
      )}
      <IconButton
        icon={<UserMinus />}
        label={t('members.removeNamed', { name })}
        tooltip={t('orgSettings.tooltip.remove')}
        className="hover:text-error"
        onClick={onRemove}
      />
    </>
  )
}

interface Props {
  organization: Organization
  onRemove(member: OrganizationMember): void
  /** Opens the workspaces, in which people can be invited. */
  onWorkspaces(): void
}

/** Who belongs to an organization. */
export function OrgMembersSection({ organization, onRemove, onWorkspaces }: Props) {
  const t = useText()
  const { user } = useAuth()
  const { data, error, isFetching, refetch, list } = useOrganizationMembers(organization)
  // Nobody is added as an owner from here. The select hands back a wider role type, and anything
  // but "admin" is taken as "member".
  const [role, setRole] = useState<'member' | 'admin'>('member')
  const failure = error ? safeErrorMessage(error, t('api.organizations.fetchMembersError')) : ''
  // Without data the error or the loading state fills the pane. Once there is data, a failed
  // refresh leaves the list in place and puts a retry callout above it.
  if (!data)
    return failure ? (
      <PaneFailed description={failure} onRetry={refetch} />
    ) : (
      <PaneLoading label={t('orgSettings.loading.members')} />
    )
  // The form for adding is shown to managers, while the list is there for everybody who gets this
  // far. The person's own id goes into mayChangeMember, so that the rule can tell their own row
  // from the others.
  return (
    <div className="grid gap-5">
      {failure && (
        <RetryCallout onRetry={refetch} isRetrying={isFetching}>
          {failure}
        </RetryCallout>
      )}
      {isManager(organization) && (
        <section>
          <SectionHeading title={t('orgSettings.addMember')} level={3} />
          <AddByEmail
            draftName={organization.id}
            placeholder={t('members.emailPlaceholder')}
            options={orgRoleOptions(t, organization)}
            role={role}
            onRoleChange={(next) => setRole(next === 'admin' ? 'admin' : 'member')}
            add={async (email) => {
              const { slug } = organization
              // The first argument names the attempt by organization, email and role, so the same
              // email with another role is a different attempt.
              await makeOnce(
                ['organization member', slug, email, role],
                async () => withId(await addOrganizationMember(slug, email, role)),
                {
                  // Asks the server directly instead of using the list on screen, which may be
                  // older than the attempt. These rows and the added member both pass through
                  // withId and so have the same form.
                  list: async () => (await listOrganizationMembers(slug)).map(withId),
                  // A new member is recognized by email, since the id is not known before the
                  // server answers.
                  isIt: (one) => isAt(one, email),
                },
              )
              // Awaited, so adding is not finished before the reload has ended.
              await list.reload()
            }}
            addedText={t('orgSettings.notification.memberAdded')}
            title={t('orgSettings.addMember')}
            errorFallback={t('api.organizations.addMemberError')}
            refusedHint={t('orgSettings.inviteFromWorkspace')}
            whenRefused={() => (
              <Button variant="secondary" size="sm" onClick={onWorkspaces}>
                {t('orgSettings.inviteFromWorkspaceAction')}
              </Button>
            )}
          />
        </section>
      )}
      {data.length === 0 ? (
        <EmptyState title={t('orgSettings.empty.noMembers')} description={t('orgSettings.empty.addMembers')} />
      ) : (
        <PeopleRows people={data} rowHeight={57} className="divide-y divide-line rounded-lg border border-line">
          {(member) => (
            <PersonRow person={member} badges={<OrgRoleBadge role={member.role} />}>
              {mayChangeMember(organization, member, user?.id) && (
                <MemberControls organization={organization} member={member} onRemove={() => onRemove(member)} />
              )}
            </PersonRow>
          )}
        </PeopleRows>
      )}
    </div>
  )
}
