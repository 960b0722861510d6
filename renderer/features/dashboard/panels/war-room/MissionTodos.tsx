import { ListTodo } from 'lucide-react'
import type { CockpitMission, PilotageTodo } from '../../../../api/pilotage-records.ts'
import { useWorkspaceSlugs } from '../../../../contexts/org-workspace.tsx'
import { useText } from '../../../../core/i18n.ts'
import { Checkbox } from '../../../../ui/Checkbox.tsx'
import { SectionHeading } from '../../../../ui/layout/SectionHeading.tsx'
import { QuickAddLine } from '../../../../ui/forms/QuickAddLine.tsx'
import { quietly } from '../../data/panel-actions.ts'
import { useInHomePanels } from '../home-panels.ts'

interface Props {
  mission: CockpitMission
  /**
   * Already narrowed to this mission by the caller; nothing here compares their mission ids.
   */
  todos: readonly PilotageTodo[]
}

/** The small things to do for a mission. */
export function MissionTodos({ mission, todos }: Props) {
  const t = useText()
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  const { canManage, openTodo, actions } = useInHomePanels()
  const done = todos.filter(({ status }) => status === 'done').length
  return (
    <section className="grid gap-1">
      <SectionHeading
        level={3}
        icon={<ListTodo />}
        title={t('cockpit.detail.todos')}
        count={todos.length > 0 && `${done}/${todos.length}`}
      />
      <ul>
        {todos.map(({ id, label, status }) => {
          const isDone = status === 'done'
          return (
            <li key={id} className="flex min-h-9 items-center gap-2 rounded-md px-1.5 transition hover:bg-hover">
              <Checkbox
                checked={isDone}
                ariaLabel={label}
                disabled={!canManage}
                onChange={() => quietly(actions.changeTodo(id, { status: isDone ? 'todo' : 'done' }))}
              />
              <button
                type="button"
                onClick={() => openTodo(id)}
                className={`min-h-8 min-w-0 flex-1 truncate rounded-sm text-left ${isDone ? 'text-faint line-through' : ''}`}
              >
                {label}
              </button>
            </li>
          )
        })}
      </ul>
      {todos.length === 0 && !canManage && <p className="text-muted">{t('cockpit.todos.emptyHint')}</p>}
      {canManage && (
        <QuickAddLine
          key={mission.id}
          name={`mission-todo:${mission.id}`}
          at={{ orgSlug, wsSlug, missionId: mission.id }}
          label={t('cockpit.detail.addTodoPlaceholder')}
          shown={todos}
          add={(label, attempt) => actions.addTodo(label, mission.id, attempt)}
          fallback="api.pilotage.createTodoFailed"
          className="px-1.5"
        />
      )}
    </section>
  )
}
