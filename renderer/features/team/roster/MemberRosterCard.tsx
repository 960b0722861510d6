import type { WorkspaceMember } from '../../../api/workspaces.ts'
import { memberRoleLabel } from '../../../contexts/member-rights.ts'
import { displayEmail } from '../../../ui/format/display-email.ts'
import { displayName } from '../../../ui/people/assignees.ts'
import { RoleBadge } from '../../../ui/people/RoleBadge.tsx'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import { PremiumCard } from '../../../ui/PremiumCard.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { CardActions, type MenuPoint } from './CardActions.tsx'

interface Props {
  member: WorkspaceMember
  index: number
  onOpen(): void
  onMenu(point: MenuPoint): void
}

/** A person of the team. */
export function MemberRosterCard({ member, index, onOpen, onMenu }: Props) {
  const { userId, email, jobTitle, roleSlug, role } = member
  const name = displayName(member)
  const address = displayEmail(email)
  return (
    <PremiumCard
      index={index}
      tint="sky"
      padding="p-3.5"
      onClick={onOpen}
      onContextMenu={(event) => {
        event.preventDefault()
        onMenu({ x: event.clientX, y: event.clientY })
      }}
    >
      <div className="flex items-start gap-3">
        <UserAvatar name={name} email={email} seed={userId} size="xl" glow />
        <div className="min-w-0 flex-1">
          <Tooltip text={name} onlyWhenTruncated className="flex min-w-0">
            <span className="truncate leading-5 font-semibold">{name}</span>
          </Tooltip>
          <p className="truncate text-xs leading-4.5 text-muted">{jobTitle}</p>
        </div>
        <CardActions name={name} onOpen={onMenu} />
      </div>
      <div className="mt-auto flex items-center justify-between gap-3">
        <Tooltip text={address} onlyWhenTruncated className="flex min-w-0">
          <span className="truncate text-xs text-muted">{address}</span>
        </Tooltip>
        <RoleBadge slug={roleSlug || role}>{memberRoleLabel(member)}</RoleBadge>
      </div>
    </PremiumCard>
  )
}
