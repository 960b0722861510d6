import { UserMinus, UserPlus } from 'lucide-react'
import { useState } from 'react'
import type { Team } from '../../../api/teams.ts'
import type { WorkspaceMember } from '../../../api/workspaces.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { setTeamMember } from '../../../shell/members/member-once.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { dropSecondClick } from '../../../ui/behaviour/double-click.ts'
import { useBusyIds } from '../../../ui/behaviour/useBusyIds.ts'
import { useErrorLine } from '../../../ui/behaviour/useErrorLine.ts'
import { Button } from '../../../ui/Button.tsx'
import { displayEmail } from '../../../ui/format/display-email.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { displayName } from '../../../ui/people/assignees.ts'
import { PeopleRows } from '../../../ui/people/PeopleRows.tsx'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import { FEW, PersonButtons } from './PersonButtons.tsx'
import { WorkspaceMemberPicker } from './WorkspaceMemberPicker.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
  team: Team
  canManage: boolean
  workspaceMembers: readonly WorkspaceMember[]
  onUpdated(): unknown
}

/** Who is in a team, people and agents alike. */
export function TeamMembers({ orgSlug, wsSlug, team, canManage, workspaceMembers, onUpdated }: Props) {
  const t = useText()
  const { isBusy, during } = useBusyIds()
  const [isAdding, setAdding] = useState(false)
  const [chosenId, setChosenId] = useState<string | null>(null)
  const { message: error, show: setError } = useErrorLine(t('team.teams.members'))
  const candidates = workspaceMembers.filter(({ userId }) => !team.members.some((member) => member.userId === userId))

  const set = async (userId: string, isWanted: boolean) => {
    if (isBusy(userId)) return
    setError(null)
    try {
      // Also after a refusal the team is read again: a colleague may have changed it, or deleted it.
      await during(userId, () => setTeamMember(orgSlug, wsSlug, team, userId, isWanted).finally(onUpdated))
      if (!isWanted) return
      setChosenId(null)
      setAdding(false)
    } catch (failure) {
      setError(safeErrorMessage(failure, t(isWanted ? 'api.teams.addMemberFailed' : 'api.teams.removeMemberFailed')))
    }
  }
  const add = (userId: string) => void set(userId, true)
  return (
    <section>
      <SectionHeading title={t('team.teams.members')} level={3} count={team.members.length}>
        {canManage && candidates.length > 0 && !isAdding && (
          <Button variant="ghost" size="sm" onClick={() => setAdding(true)}>
            <UserPlus size={14} aria-hidden />
            {t('team.teams.addMember')}
          </Button>
        )}
      </SectionHeading>
      {error && (
        <Callout tone="error" role="alert" className="mb-2">
          {error}
        </Callout>
      )}
      {isAdding && candidates.length > 0 && (
        <div className="mb-3">
          {candidates.length <= FEW ? (
            <PersonButtons people={candidates} onPress={add} />
          ) : (
            <div className="flex gap-2">
              <div className="min-w-0 flex-1">
                <WorkspaceMemberPicker
                  members={candidates}
                  value={chosenId}
                  onChange={setChosenId}
                  placeholder={t('team.teams.selectMember')}
                />
              </div>
              {chosenId && (
                <Button className="h-9" aria-busy={isBusy(chosenId)} onClick={() => add(chosenId)}>
                  {t('team.teams.addMember')}
                </Button>
              )}
            </div>
          )}
        </div>
      )}
      {team.members.length === 0 ? (
        <p className="text-muted">{t('team.teams.noMembers')}</p>
      ) : (
        <PeopleRows people={team.members.map(({ userId, user }) => ({ ...user, userId }))} rowHeight={49}>
          {({ userId, ...user }) => {
            const name = displayName(user)
            const address = displayEmail(user.email)
            return (
              <li key={userId} className="flex min-h-12 items-center gap-3 py-1.5">
                <UserAvatar name={user.name} email={user.email} seed={userId} isAgent={user.isAgent} size="lg" />
                <div className="min-w-0 flex-1">
                  <p className="flex items-center gap-2">
                    <span className="truncate font-medium">{name}</span>
                    {user.isAgent && <Badge variant="ai">{t('card.agentBadge')}</Badge>}
                  </p>
                  {address && <p className="truncate text-xs leading-4 text-muted">{address}</p>}
                </div>
                {canManage && (
                  <IconButton
                    size="sm"
                    icon={<UserMinus />}
                    label={t('team.teams.removeMember', { name })}
                    aria-busy={isBusy(userId)}
                    onClick={() => {
                      dropSecondClick()
                      void set(userId, false)
                    }}
                  />
                )}
              </li>
            )
          }}
        </PeopleRows>
      )}
      {canManage && candidates.length === 0 && team.members.length > 0 && (
        <p className="mt-1 text-xs text-muted">{t('team.teams.allMembersAdded')}</p>
      )}
    </section>
  )
}
