/*
 * Shows a member's figures, dates and teams, and lets whoever has the right change their roles or
 * remove them. The tab reads the workspace's roles, derives from them whether this member may be
 * changed, and hands both to the role fields. A role change runs through save, which calls
 * onUpdated and answers the optimistic value with true or false; a removal calls onRemoved
 * instead. Role changes and removal each have an error line of their own, so a failure of one
 * leaves the other part as it is.
 */
import { ClipboardCheck, Crown, Eye, ShieldCheck, UserMinus, UserRound } from 'lucide-react'
import { Suspense, useState, type ReactNode } from 'react'
import type { WorkspaceRole } from '../../../../api/roles.ts'
import type { PilotageRole, WorkspaceMemberProfile } from '../../../../api/workspaces.ts'
import {
  memberRoleLabel,
  roleOfMember,
  toMemberRole,
  useMemberRights,
  useRoleChoices,
  useWorkspaceRoles,
} from '../../../../contexts/member-rights.ts'
import { useWorkspaceTeams } from '../../../../contexts/workspace-members.ts'
import { safeErrorMessage } from '../../../../core/errors.ts'
import { useText } from '../../../../core/i18n.ts'
import { useMemberChanges, type MemberChange } from '../../../../shell/members/member-changes.ts'
import { Button } from '../../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../../ui/ConfirmDialog.tsx'
import { formatDate, formatTimeAgo } from '../../../../ui/format/date-format.ts'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { FigureTile } from '../../../../ui/layout/FigureTile.tsx'
import { PaneLoading } from '../../../../ui/layout/PaneState.tsx'
import { Property, PropertyList } from '../../../../ui/layout/PropertyList.tsx'
import { displayName } from '../../../../ui/people/assignees.ts'
import { SelectField } from '../../../../ui/select/SelectField.tsx'
import { useErrorLine } from '../../../../ui/behaviour/useErrorLine.ts'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { useSerializedOptimisticValue } from '../../../../ui/behaviour/useSerializedOptimisticValue.ts'
import { MemberTeamsSection } from '../../../agents/public.ts'
import type { MemberDetailProps } from './MemberDetailPanel.tsx'

/** By the name of a built-in role; the workspace's own look like a member's. */
const WORKSPACE_ROLE_ICONS: Record<string, ReactNode> = {
  owner: <Crown aria-hidden />,
  admin: <ShieldCheck aria-hidden />,
  viewer: <Eye aria-hidden />,
}
/**
 * In the order in which the select lists them. Each value is also the last part of its label key
 * under team.memberDetail.pilotage.
 */
const PILOTAGE_ROLES: readonly [PilotageRole, ReactNode][] = [
  ['viewer', <Eye key="viewer" aria-hidden />],
  ['reviewer', <ClipboardCheck key="reviewer" aria-hidden />],
  ['owner', <Crown key="owner" aria-hidden />],
]

/**
 * Cards and to-dos read as open / done, with a dash for a count that is absent: { open: 3, done: 5
 * } gives "3 / 5", and no cards at all gives "— / —". A count of 0 stays 0, because ?? replaces
 * only null and undefined.
 */
function Figures({ profile }: { profile: WorkspaceMemberProfile }) {
  const t = useText()
  const now = useNow('minute')
  const { cards, todos, commentCount30d, missionsAssigned, joinedAt, lastActiveAt } = profile
  return (
    <>
      <div className="grid grid-cols-2 gap-2 sm:grid-cols-4">
        <FigureTile
          label={t('team.memberDetail.stats.cards')}
          value={`${cards?.open ?? '—'} / ${cards?.done ?? '—'}`}
          detail={t('team.memberDetail.stats.openAndDone')}
        />
        <FigureTile label={t('team.memberDetail.stats.comments')} value={commentCount30d} />
        <FigureTile label={t('team.memberDetail.stats.missions')} value={missionsAssigned} />
        <FigureTile
          label={t('team.memberDetail.stats.todos')}
          value={`${todos?.open ?? '—'} / ${todos?.done ?? '—'}`}
          detail={t('team.memberDetail.stats.openAndDone')}
        />
      </div>
      <PropertyList>
        <Property label={t('team.memberDetail.joinedAt')}>
          {formatDate(joinedAt, { year: 'numeric', month: 'short', day: 'numeric' })}
        </Property>
        <Property label={t('team.memberDetail.lastActive')}>
          {lastActiveAt ? formatTimeAgo(lastActiveAt, now) : t('team.memberDetail.lastActiveNever')}
        </Property>
      </PropertyList>
    </>
  )
}

interface RolesProps extends MemberDetailProps {
  roles: readonly WorkspaceRole[]
  mayEdit: boolean
}

/**
 * Both selects share one save and one error line, so a message about one field disappears as soon
 * as a change of either is being saved.
 */
function Roles({ member, orgSlug, wsSlug, onUpdated, roles, mayEdit }: RolesProps) {
  const t = useText()
  const { message: error, show: tell } = useErrorLine()
  const { memberOptions } = useRoleChoices(roles)
  const changes = useMemberChanges(orgSlug, wsSlug)
  // Turns the outcome into a boolean for the optimistic value: true once the change has gone
  // through, false when it failed. The failure is caught here and shown as a message, so callers
  // need no catch of their own. onUpdated runs inside the try, so an exception thrown by it would
  // count as a failed save too.
  const save = async (change: MemberChange) => {
    tell(null)
    try {
      await changes.change(member, change)
      onUpdated()
      return true
    } catch (failure) {
      tell(safeErrorMessage(failure, t('common.error')))
      return false
    }
  }
  // Where roleOfMember gives no role, the field falls back to member.role as its value, so that it
  // is not left without one.
  const own = roleOfMember(member, roles)
  // The select deals in role ids, whereas the API change is built from the chosen id and the list
  // of roles by toMemberRole.
  const [roleId, setRole] = useSerializedOptimisticValue(own?.id ?? member.role, (next) =>
    save(toMemberRole(next, roles)),
  )
  // A member without a pilotageRole is shown as a viewer; showing it saves nothing, only a choice
  // does.
  const [pilotageRole, setPilotageRole] = useSerializedOptimisticValue<PilotageRole>(
    member.pilotageRole ?? 'viewer',
    (next) => save({ pilotageRole: next }),
  )
  // The full choice needs both the right to edit and a loaded list of roles. Otherwise the current
  // value is the single option, so that the select still has a label for what it shows.
  const choices = mayEdit && roles.length ? memberOptions : [{ value: roleId, label: memberRoleLabel(member) }]
  // Icons hang on slugs but options carry ids, so the id is first looked up among the roles. An id
  // that is not found takes the member's own roleSlug, and a slug without an icon gets UserRound:
  // a role with the slug "designer" looks like a plain member.
  const iconOf = (value: string) =>
    WORKSPACE_ROLE_ICONS[roles.find(({ id }) => id === value)?.slug ?? member.roleSlug] ?? <UserRound aria-hidden />
  return (
    <div className="grid gap-3">
      <SelectField
        label={t('team.memberDetail.workspaceRole')}
        value={roleId}
        options={choices.map((choice) => ({ ...choice, icon: iconOf(choice.value) }))}
        disabled={!mayEdit}
        onChange={(next) => setRole(() => next)}
      />
      <SelectField
        label={t('team.memberDetail.pilotageRole')}
        value={pilotageRole}
        options={PILOTAGE_ROLES.map(([value, icon]) => ({
          value,
          icon,
          label: t(`team.memberDetail.pilotage.${value}`),
        }))}
        disabled={!mayEdit}
        onChange={(next) => setPilotageRole(() => next)}
      />
      {error && (
        <Callout tone="error" role="alert">
          {error}
        </Callout>
      )}
    </div>
  )
}

/**
 * Without a removal prop this takes the member out of the workspace. With one, the prop supplies
 * the action as well as the button's label, the question and the confirm label, so that the
 * wording fits what really happens.
 */
function RemoveMember({ member, orgSlug, wsSlug, onRemoved, removal }: MemberDetailProps) {
  const t = useText()
  const changes = useMemberChanges(orgSlug, wsSlug)
  const [isAsking, setAsking] = useState(false)
  const { message: error, show: tell } = useErrorLine()
  const label = removal?.label ?? t('team.memberDetail.remove')
  // onRemoved runs only after the removal has gone through. On failure the dialog closes and the
  // message appears in the section. On success isAsking stays true, since the caller is expected
  // to take the whole screen away, as MemberPanel does by removing its panel.
  const remove = async () => {
    try {
      await (removal ? removal.remove() : changes.remove(member))
      onRemoved()
    } catch (failure) {
      tell(safeErrorMessage(failure, t('common.error')))
      setAsking(false)
    }
  }
  return (
    <section aria-label={t('team.memberDetail.dangerZone')} className="border-t border-line pt-3">
      <Button variant="ghost" size="sm" onClick={() => setAsking(true)}>
        <UserMinus size={14} aria-hidden />
        {label}
      </Button>
      {error && (
        <Callout tone="error" role="alert">
          {error}
        </Callout>
      )}
      <ConfirmDialog
        isOpen={isAsking}
        danger
        title={label}
        message={removal?.question ?? t('team.memberDetail.removeConfirm', { name: displayName(member) })}
        confirmLabel={removal?.label ?? t('team.memberDetail.confirmRemove')}
        onConfirm={remove}
        onCancel={() => setAsking(false)}
      />
    </section>
  )
}

/** The teams of the workspace that somebody is in, once there are any. */
function Teams({ member: { userId }, orgSlug, wsSlug }: MemberDetailProps) {
  // A missing answer counts as no teams, so the section stays away during the first load. The
  // Suspense below covers MemberTeamsSection, not this query.
  const { data: teams = [], refetch } = useWorkspaceTeams(orgSlug, wsSlug)
  if (teams.length === 0) return null
  return (
    <Suspense fallback={<PaneLoading rows={1} />}>
      <MemberTeamsSection
        userId={userId}
        teams={teams}
        orgSlug={orgSlug}
        wsSlug={wsSlug}
        onUpdated={() => void refetch()}
      />
    </Suspense>
  )
}

/**
 * An undefined profile means either still loading or failed. isFailed tells the two apart, so that
 * no loading pane goes on under the panel's error callout.
 */
interface Props extends MemberDetailProps {
  profile: WorkspaceMemberProfile | undefined
  isFailed: boolean
}

/** Figures, dates and rights. Nobody changes their own rights, nor those of an agent. */
export function MemberOverviewTab({ profile, isFailed, ...props }: Props) {
  const { member, orgSlug, wsSlug } = props
  // Until the roles arrive the list is empty, and the rights are worked out from that, so mayEdit
  // can change once they are there.
  const { data: roles = [] } = useWorkspaceRoles(orgSlug, wsSlug)
  // This one answer governs both role selects and, where no removal prop is given, the remove
  // button too. Where the prop is given it decides alone: an object shows the button whatever
  // mayEdit says, and null hides it.
  const mayEdit = useMemberRights(roles).mayChange(member)
  return (
    <div className="grid gap-4">
      {profile ? <Figures profile={profile} /> : !isFailed && <PaneLoading />}
      <Roles {...props} roles={roles} mayEdit={mayEdit} />
      <Teams {...props} />
      {(props.removal === undefined ? mayEdit : props.removal) && <RemoveMember {...props} />}
    </div>
  )
}
