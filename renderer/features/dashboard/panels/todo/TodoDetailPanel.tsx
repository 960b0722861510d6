/*
 * Shows one to-do and lets whoever has canManage change it in place. The to-do comes in as a prop
 * and changes go out through useInHomePanels, so no copy of the record is kept here; the one state
 * is whether the delete dialog is open. Missions, agents and events are picked from the same
 * dashboard. Without canManage, assignees become a plain list, the mission loses its select, the
 * status gets no handler and the delete button is left out.
 */
import { ChevronRight, Trash2 } from 'lucide-react'
import { useState } from 'react'
import type { PilotageTodo } from '../../../../api/pilotage-records.ts'
import { usePanelStack } from '../../../../contexts/panel-stack.tsx'
import { useText } from '../../../../core/i18n.ts'
import { compareNames } from '../../../../core/names.ts'
import { Button } from '../../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../../ui/ConfirmDialog.tsx'
import { formatDate } from '../../../../ui/format/date-format.ts'
import { hueStyle } from '../../../../ui/format/hues.ts'
import { SectionHeading } from '../../../../ui/layout/SectionHeading.tsx'
import { Tag } from '../../../../ui/layout/Tag.tsx'
import { AssigneePicker } from '../../../../ui/people/AssigneePicker.tsx'
import { UserAvatar } from '../../../../ui/people/UserAvatar.tsx'
import { SelectField } from '../../../../ui/select/SelectField.tsx'
import { ActivityFeedItem, MISSION_STATUS_HUES } from '../../../cockpit/public.ts'
import { quietly } from '../../data/panel-actions.ts'
import { useInHomePanels } from '../home-panels.ts'
import { StatusChoice } from '../StatusChoice.tsx'
import { memberDirectory } from './member-directory.ts'
import { TodoBlockedReason } from './TodoBlockedReason.tsx'
import { TodoLabel } from './TodoLabel.tsx'

const TODO_STATUSES = [
  { status: 'todo', hue: 'slate' },
  { status: 'in_progress', hue: 'amber' },
  { status: 'blocked', hue: 'rose' },
  { status: 'done', hue: 'emerald' },
] as const
const MOST_EVENTS = 8
const LONGEST = 72

/**
 * Trims first, so that spaces at the ends do not use up the length. The ellipsis counts towards
 * most: with 72, a text of 72 characters stays whole, and one of 73 becomes 71 characters and the
 * ellipsis. A missing text gives an empty label.
 */
function truncateLabel(text: string, most: number) {
  const label = (text ?? '').trim()
  return label.length <= most ? label : `${label.slice(0, most - 1)}…`
}

function Assignees({ todo }: { todo: PilotageTodo }) {
  const t = useText()
  const { canManage, members, areMembersKnown, dashboard, actions } = useInHomePanels()
  if (canManage) {
    // Those who can be given the to-do now, without the assignees it already has; the picker's own
    // list adds these. Each change is filtered by this list, so if Zoe has left, picking Ada
    // beside her saves Ada alone. While the members are not known the ids go out unfiltered, as
    // otherwise assignees who are merely not loaded yet would be dropped.
    const canHaveIt = memberDirectory(members, dashboard.agents).map(({ userId }) => userId)
    return (
      <AssigneePicker
        // Who has left the workspace is still named, until somebody else gets it.
        members={memberDirectory(members, dashboard.agents, todo.assignees)}
        selectedUserIds={todo.assignees.map(({ id }) => id)}
        labelKey="cockpit.todoDetail.assigneesLabel"
        labelFallback="Assignees"
        onChange={(ids) =>
          actions.changeTodo(todo.id, {
            assigneeIds: areMembersKnown ? ids.filter((id) => canHaveIt.includes(id)) : ids,
          })
        }
      />
    )
  }
  return (
    <section>
      <SectionHeading level={3} title={t('cockpit.todoDetail.assigneesLabel')} />
      {todo.assignees.length === 0 && <p className="text-muted">{t('common.none')}</p>}
      <ul className="grid gap-1.5">
        {todo.assignees.map(({ id, name, isAgent }) => (
          <li key={id} className="flex items-center gap-2">
            <UserAvatar name={name} seed={id} isAgent={isAgent} />
            {name}
          </li>
        ))}
      </ul>
    </section>
  )
}

/**
 * The select changes the link, while the button below it opens the linked mission and is there for
 * readers too. The board can be opened only from a mission that has both a linkedScopeId and a
 * linkedProjectId.
 */
function LinkedMission({ todo }: { todo: PilotageTodo }) {
  const t = useText()
  const { canManage, dashboard, actions, openMission, openBoard } = useInHomePanels()
  // Stays undefined for a to-do without a mission and also for one whose mission is not on the
  // dashboard; in both cases the hint takes the button's place.
  const mission = dashboard.missions.find(({ id }) => id === todo.missionId)
  // toSorted works on a copy, which matters because the array belongs to the shared dashboard.
  // Sorting comes before shortening, so two objectives that differ only after the cut are still
  // ordered by their full text.
  const options = dashboard.missions
    .toSorted((one, other) => compareNames(one.objective, other.objective))
    .map(({ id, objective, module }) => ({
      value: id,
      label: truncateLabel(objective, LONGEST),
      ...(module && { description: module }),
    }))
  return (
    <section className="grid gap-2">
      {canManage ? (
        <SelectField
          label={t('cockpit.todoDetail.linkedMission')}
          value={todo.missionId ?? ''}
          options={[{ value: '', label: t('cockpit.todoDetail.noMissionOption') }, ...options]}
          onChange={(missionId) => quietly(actions.changeTodo(todo.id, { missionId: missionId || null }))}
        />
      ) : (
        <SectionHeading level={3} title={t('cockpit.todoDetail.linkedMission')} />
      )}
      {mission ? (
        <button
          type="button"
          onClick={() => openMission(mission.id)}
          className="flex min-h-10 items-center gap-2.5 rounded-md border border-line px-3 py-1.5 text-left transition hover:bg-hover"
        >
          <i
            aria-hidden
            style={hueStyle(MISSION_STATUS_HUES[mission.status])}
            className="size-2 shrink-0 rounded-full bg-(--hue)"
          />
          <span className="min-w-0 flex-1 truncate">{mission.objective}</span>
          {mission.module && <Tag hue="blue">{mission.module}</Tag>}
          <ChevronRight size={14} aria-hidden className="shrink-0 text-faint" />
        </button>
      ) : (
        <p className="text-xs text-muted">{t('cockpit.todoDetail.noMissionHint')}</p>
      )}
      {mission?.linkedScopeId && mission.linkedProjectId && (
        <Button variant="secondary" size="sm" className="justify-self-start" onClick={() => openBoard(mission)}>
          {t('cockpit.todoDetail.openBoard')}
        </Button>
      )}
    </section>
  )
}

/**
 * The button only opens the question; nothing is deleted before the dialog is confirmed, and
 * cancelling just closes it.
 */
function DeleteTodo({ todoId }: { todoId: string }) {
  const t = useText()
  const { actions } = useInHomePanels()
  const { removePanel } = usePanelStack()
  const [isAsking, setAsking] = useState(false)
  return (
    <>
      <Button variant="ghost" size="sm" onClick={() => setAsking(true)}>
        <Trash2 size={14} aria-hidden />
        {t('cockpit.todoDetail.deleteTodo')}
      </Button>
      <ConfirmDialog
        isOpen={isAsking}
        danger
        title={t('cockpit.todoDetail.deleteConfirmTitle')}
        message={t('cockpit.todoDetail.deleteConfirmBody')}
        confirmLabel={t('common.delete')}
        onConfirm={async () => {
          // The panel goes only after the deletion has succeeded. If it fails, the next line is
          // not reached, the panel stays, and the rejection passes on to ConfirmDialog, since
          // nothing here catches it.
          await actions.deleteTodo(todoId)
          removePanel(todoId)
        }}
        onCancel={() => setAsking(false)}
      />
    </>
  )
}

/** One to-do with everything about it, changed in place. */
export function TodoDetailPanel({ todo }: { todo: PilotageTodo }) {
  const t = useText()
  const { canManage, dashboard, setTodoStatus, openEvent } = useInHomePanels()
  // The id also keys the label and the blocked reason, so that another to-do shown in the same
  // panel starts both afresh instead of inheriting their state. The prefix on the second key keeps
  // the two siblings apart.
  const { id, status, createdAt } = todo
  // Type and id are compared together, since an id alone does not say which kind of record it
  // belongs to. The order of steps matters: cutting to eight before filtering or sorting could
  // lose the newest events of this to-do. With ten matching events the two oldest are left out.
  const events = dashboard.recentEvents
    .filter(({ targetType, targetId }) => targetType === 'todo' && targetId === id)
    .toSorted((one, other) => Date.parse(other.createdAt) - Date.parse(one.createdAt))
    .slice(0, MOST_EVENTS)
  // The reason is on screen only while the status is blocked, so choosing another status takes its
  // field away. Without any events the activity section is left out, heading included.
  return (
    <div className="grid gap-5">
      <TodoLabel key={id} todo={todo} />
      {status === 'blocked' && <TodoBlockedReason key={`reason ${id}`} todo={todo} />}
      <section className="grid gap-1">
        <SectionHeading level={3} title={t('cockpit.todoDetail.statusSection')} />
        <StatusChoice
          label={t('cockpit.todoDetail.statusSection')}
          current={status}
          options={TODO_STATUSES.map((one) => ({ ...one, label: t(`cockpit.todoStatus.${one.status}`) }))}
          onChoose={canManage ? (next) => setTodoStatus(id, next) : undefined}
        />
      </section>
      <Assignees todo={todo} />
      <LinkedMission todo={todo} />
      {events.length > 0 && (
        <section>
          <SectionHeading level={3} title={t('cockpit.todoDetail.recentActivity')} />
          <ul>
            {events.map((event) => (
              <ActivityFeedItem key={event.id} event={event} onEventClick={openEvent} />
            ))}
          </ul>
        </section>
      )}
      <footer className="flex flex-wrap items-center justify-between gap-2 border-t border-line pt-3">
        <p className="text-xs text-muted">
          {t('cockpit.todoDetail.createdAt')}{' '}
          {formatDate(createdAt, { year: 'numeric', month: 'short', day: 'numeric' })}
        </p>
        {canManage && <DeleteTodo todoId={id} />}
      </footer>
    </div>
  )
}
