/*
 * Draws who is assigned to a mission and lets those who may manage it add or remove people. The
 * assignees come from the mission prop, while the members to choose from, the permission and the
 * actions come from the home panels hook. Picking is local state: the add button toggles it, and a
 * choice, Cancel or Escape ends it through one shared function. The code keeps no copy of the
 * team, so a change shows once a mission with new assignees is passed in.
 */
import { ChevronRight, UserPlus, Users, X } from 'lucide-react'
import { useRef, useState } from 'react'
import type { CockpitMission, CockpitPerson } from '../../../../api/pilotage-records.ts'
import { textFor, useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { useEscapeToClose } from '../../../../ui/behaviour/escape.ts'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { SectionHeading } from '../../../../ui/layout/SectionHeading.tsx'
import { AssigneeDropdown } from '../../../../ui/people/AssigneeDropdown.tsx'
import { UserAvatar } from '../../../../ui/people/UserAvatar.tsx'
import { quietly } from '../../data/panel-actions.ts'
import { useInHomePanels } from '../home-panels.ts'

interface RowProps {
  person: CockpitPerson
  missionId: string
}

/**
 * People and agents share this row. The flag on the person decides which opener receives the id,
 * and the remove button is a sibling of the opening button, since a button can't be nested in
 * another.
 */
function MissionAssigneeRow({ person, missionId }: RowProps) {
  const t = useText()
  const { canManage, openAgent, openMember, actions } = useInHomePanels()
  const { id, name, role, isAgent } = person
  return (
    <li className="flex items-center gap-1">
      <button
        type="button"
        onClick={() => (isAgent ? openAgent : openMember)(id)}
        className="flex min-h-9 min-w-0 flex-1 items-center gap-2.5 rounded-md px-1.5 text-left transition hover:bg-hover"
      >
        <UserAvatar name={name} seed={id} isAgent={isAgent} />
        <span className="min-w-0 flex-1 truncate">{name}</span>
        {role && <span className="text-xs text-muted">{textFor(`cockpit.role.${role}`, role)}</span>}
        <ChevronRight size={14} aria-hidden className="shrink-0 text-faint" />
      </button>
      {canManage && (
        <IconButton
          size="sm"
          icon={<X />}
          label={t('cockpit.detail.removeAssignee', { name })}
          onClick={() => quietly(actions.removeAssignee(missionId, id))}
        />
      )}
    </li>
  )
}

/** Who works on the mission. */
export function MissionTeam({ mission: { id, assignees } }: { mission: CockpitMission }) {
  const t = useText()
  const { canManage, members, actions } = useInHomePanels()
  const [isPicking, setPicking] = useState(false)
  const adder = useRef<HTMLButtonElement>(null)
  // The picker holds the focus and is unmounted on closing, so the focus is handed back to the add
  // button; otherwise a keyboard user would lose their place. The ref is null while that button
  // isn't drawn.
  const stop = () => {
    setPicking(false)
    adder.current?.focus()
  }
  useEscapeToClose(isPicking, stop)
  // Those not yet on the mission: with members a, b and c and assignees b and an agent, a and c
  // are left. With nobody left the add button goes too, unless the picker is open.
  const candidates = members.filter(({ userId }) => !assignees.some((one) => one.id === userId))
  return (
    <section className="grid gap-1">
      <SectionHeading level={3} icon={<Users />} title={t('cockpit.detail.team')} count={assignees.length}>
        {canManage && (isPicking || candidates.length > 0) && (
          <Button
            ref={adder}
            variant="ghost"
            size="sm"
            className="ml-auto"
            aria-expanded={isPicking}
            onClick={() => setPicking(!isPicking)}
          >
            <UserPlus size={14} aria-hidden />
            {t('cockpit.detail.addAssignee')}
          </Button>
        )}
      </SectionHeading>
      {assignees.length > 0 ? (
        <ul>
          {assignees.map((person) => (
            <MissionAssigneeRow key={person.id} person={person} missionId={id} />
          ))}
        </ul>
      ) : (
        <p className="text-muted">{t('cockpit.detail.noTeam')}</p>
      )}
      {isPicking && (
        <div className="mt-1 grid gap-1 rounded-lg border border-line p-1">
          {candidates.length > 0 ? (
            <div className="relative">
              <AssigneeDropdown
                members={candidates}
                selectedUserIds={[]}
                autoFocusSearch
                showHeader={false}
                onToggle={(userId) => {
                  // The picker closes at once, without waiting for the action. The add button is
                  // still mounted here, because picking keeps it drawn, so it can take the focus.
                  stop()
                  quietly(actions.addAssignee(id, userId))
                }}
              />
            </div>
          ) : (
            <p className="px-2 py-1 text-muted">{t('cockpit.detail.allAssigned')}</p>
          )}
          <Button variant="ghost" size="sm" className="justify-self-end" onClick={stop}>
            {t('common.cancel')}
          </Button>
        </div>
      )}
    </section>
  )
}
