import { Check } from 'lucide-react'
import { useState } from 'react'
import { colorOfTeam, type Team } from '../../../api/teams.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { setTeamMember } from '../../../shell/members/member-once.ts'
import { hueStyle } from '../../../ui/format/hues.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { useBusyIds } from '../../../ui/behaviour/useBusyIds.ts'

interface Props {
  /** A person's, or that of an agent's member. */
  userId: string
  /** All teams of the workspace. */
  teams: readonly Team[]
  orgSlug: string
  wsSlug: string
  /** The teams have to be loaded again. */
  onUpdated(): void
}

interface ButtonProps {
  team: Team
  isMember: boolean
  isBusy: boolean
  onToggle(): void
}

const TeamButton = ({ team, isMember, isBusy, onToggle }: ButtonProps) => (
  <button
    type="button"
    aria-pressed={isMember}
    aria-busy={isBusy || undefined}
    onClick={onToggle}
    style={hueStyle(colorOfTeam(team))}
    className="flex h-8 max-w-full items-center gap-2 rounded-md border border-line px-2.5 text-muted transition hover:bg-hover hover:text-ink aria-busy:opacity-50 aria-pressed:border-line-strong aria-pressed:bg-press aria-pressed:text-ink"
  >
    <i aria-hidden className={`size-2 shrink-0 rounded-full bg-(--hue) ${isMember ? '' : 'opacity-40'}`} />
    <span className="truncate">{team.name}</span>
    {isMember && <Check size={14} aria-hidden className="shrink-0" />}
  </button>
)

/** The teams that somebody belongs to; whoever manages members takes them in and out here. */
export default function MemberTeamsSection({ userId, teams, orgSlug, wsSlug, onUpdated }: Props) {
  const t = useText()
  const mayChange = usePermissions().can('workspace.manage_members')
  const { isBusy, during } = useBusyIds()
  const [error, setError] = useState('')
  const isIn = ({ members }: Team) => members.some((member) => member.userId === userId)
  const own = teams.filter(isIn)

  const toggle = async (team: Team) => {
    if (isBusy(team.id)) return
    const leaves = isIn(team)
    setError('')
    try {
      await during(team.id, () => setTeamMember(orgSlug, wsSlug, team, userId, !leaves).finally(onUpdated))
    } catch (failure) {
      const fallback = leaves ? 'api.teams.removeMemberFailed' : 'api.teams.addMemberFailed'
      setError(safeErrorMessage(failure, t(fallback)))
    }
  }
  return (
    <section>
      <SectionHeading title={t('team.memberDetail.teams')} level={3} />
      {error && (
        <Callout tone="error" role="alert" className="mb-2">
          {error}
        </Callout>
      )}
      {mayChange ? (
        <div className="flex flex-wrap gap-1.5">
          {teams.map((team) => (
            <TeamButton
              key={team.id}
              team={team}
              isMember={isIn(team)}
              isBusy={isBusy(team.id)}
              onToggle={() => void toggle(team)}
            />
          ))}
        </div>
      ) : own.length === 0 ? (
        <p className="text-muted">{t('team.memberDetail.noTeams')}</p>
      ) : (
        <ul className="flex flex-wrap gap-1.5">
          {own.map((team) => (
            <li key={team.id} className="max-w-full">
              <Tag hue={colorOfTeam(team)}>{team.name}</Tag>
            </li>
          ))}
        </ul>
      )}
    </section>
  )
}
