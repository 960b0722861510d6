/*
 * Lists the project's team with a box for each member, ticked for those in the selection. It keeps
 * nothing itself: a tick sends a new list of ids up through onChange, and the boxes change when a
 * new selection comes down. The pilot's box is disabled, so that member can't be taken out here.
 */
import type { OrchestrationTeamMember } from '../../../api/orchestration.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Checkbox } from '../../../ui/Checkbox.tsx'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import type { OrchestrationSelection } from '../logic/selection.ts'
import { OrchestrationSection } from '../OrchestrationSection.tsx'

interface Props {
  team: readonly OrchestrationTeamMember[]
  /**
   * Both fields are needed: team for the ticks, and pilot for the box that is disabled. An empty
   * pilot matches nobody, so then only isDisabled counts.
   */
  selection: OrchestrationSelection
  isDisabled: boolean
  /**
   * Gets the complete list, not the difference; a new member goes to the end.
   */
  onChange(team: readonly string[]): void
}

/** Who may get cards. The pilot always takes part. */
export function MembersSection({ team, selection, isDisabled, onChange }: Props) {
  const t = useText()
  // The new list is made from this one, so ids without a row here stay in it.
  const chosen = selection.team
  return (
    <OrchestrationSection title={t('orchestration.team')} description={t('orchestration.teamDescription')}>
      {team.length === 0 ? (
        <p className="text-muted">{t('orchestration.emptyTeam')}</p>
      ) : (
        <ul className="divide-y divide-line rounded-lg border border-line bg-surface">
          {team.map(({ userId, name, isAgent, available, description, skills }) => (
            <li key={userId} className="flex min-h-13 items-center gap-3 px-3 py-2">
              <Checkbox
                checked={chosen.includes(userId)}
                ariaLabel={t('orchestration.authorizeMember', { name })}
                disabled={isDisabled || userId === selection.pilot}
                onChange={(isIn) => onChange(isIn ? [...chosen, userId] : chosen.filter((id) => id !== userId))}
              />
              <UserAvatar name={name} seed={userId} isAgent={isAgent} />
              <div className="min-w-0 flex-1">
                <p className="truncate font-medium">{name}</p>
                {(description || skills.length > 0) && (
                  <p className="truncate text-xs leading-4 text-muted">{description || skills.join(', ')}</p>
                )}
              </div>
              {isAgent && !available && <Badge variant="warning">{t('orchestration.unavailable')}</Badge>}
            </li>
          ))}
        </ul>
      )}
    </OrchestrationSection>
  )
}
