/*
 * Draws one member of a project as a list row that opens their details, with an optional button to
 * take them out. It keeps no state: the parent decides what opening and removing do. The module
 * also holds the test for agents that the other member views share.
 */
import { ChevronRight, UserMinus } from 'lucide-react'
import type { ProjectMember } from '../../../api/projects.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { displayEmail } from '../../../ui/format/display-email.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { displayName } from '../../../ui/people/assignees.ts'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'

/**
 * Either sign is enough, so a member flagged isAgent counts as an agent whatever the role says.
 */
export const isAgentMember = ({ role, isAgent }: ProjectMember) => role === 'agent' || isAgent

interface Props {
  member: ProjectMember
  isMe: boolean
  onOpen(): void
  /** For whoever may take this member out of the project. */
  onRemove: (() => void) | undefined
  /**
   * Disables only the remove button; the row can still be opened meanwhile.
   */
  isRemoving: boolean
}

export function MemberRow({ member, isMe, onOpen, onRemove, isRemoving }: Props) {
  const t = useText()
  const isAgent = isAgentMember(member)
  const name = displayName(member)
  const email = displayEmail(member.email)
  // The name button stretches its ::after over the whole row, which works because the li is
  // positioned. The remove button is itself positioned and comes later, so it lies above that
  // layer and keeps its own clicks. For the badge, owner is tested before agent.
  return (
    <li className="group relative flex min-h-13 items-center gap-3 px-3 py-2 transition hover:bg-hover">
      <UserAvatar name={name} email={member.email} seed={member.userId} isAgent={isAgent} size="lg" />
      <div className="min-w-0 flex-1">
        <p className="flex min-w-0 items-baseline gap-1.5">
          <button
            type="button"
            className="truncate text-left font-medium after:absolute after:inset-0"
            onClick={onOpen}
          >
            {name}
          </button>
          {isMe && <span className="shrink-0 text-xs text-faint">{t('projectModals.you')}</span>}
        </p>
        {email && <p className="truncate text-xs leading-4 text-muted">{email}</p>}
        {member.jobTitle && <p className="truncate text-xs leading-4 text-faint">{member.jobTitle}</p>}
      </div>
      {onRemove && (
        <IconButton
          size="sm"
          icon={<UserMinus />}
          label={t('projectModals.removeFromProject')}
          about={name}
          disabled={isRemoving}
          className="relative group-focus-within:opacity-100 group-hover:opacity-100 [@media(hover:hover)]:opacity-0"
          onClick={onRemove}
        />
      )}
      {member.role === 'owner' ? (
        <Badge variant="warning">{t('common.owner')}</Badge>
      ) : (
        <Badge variant={isAgent ? 'ai' : 'default'}>{t(isAgent ? 'projectModals.agent' : 'common.member')}</Badge>
      )}
      <ChevronRight size={14} aria-hidden className="shrink-0 text-faint" />
    </li>
  )
}
