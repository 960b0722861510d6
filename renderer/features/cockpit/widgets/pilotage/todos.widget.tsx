import { CircleCheck, Eye, EyeOff, ListTodo } from 'lucide-react'
import { useState } from 'react'
import type { PilotageTodo } from '../../../../api/pilotage-records.ts'
import { useText } from '../../../../core/i18n.ts'
import { Checkbox } from '../../../../ui/Checkbox.tsx'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { AvatarStack } from '../../../../ui/people/AvatarStack.tsx'
import { ProgressBar } from '../../../../ui/ProgressBar.tsx'
import { Tooltip } from '../../../../ui/Tooltip.tsx'
import { QuickAddLine } from '../../../../ui/forms/QuickAddLine.tsx'
import { FitToHeightList } from '../../kit/FitToHeightList.tsx'
import { readWidgetLimit } from '../../kit/options.ts'
import { WidgetEmptyState } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'

const isDone = ({ status }: PilotageTodo) => status === 'done'

function TodoRow({ todo, onToggle }: { todo: PilotageTodo; onToggle: ((todoId: string) => void) | undefined }) {
  const { id, label, assignees } = todo
  return (
    <li className="flex min-h-8 items-center gap-2.5 rounded-md px-1.5">
      <Checkbox checked={isDone(todo)} ariaLabel={label} disabled={!onToggle} onChange={() => onToggle?.(id)} />
      <Tooltip text={label} onlyWhenTruncated className="min-w-0 flex-1">
        <span className={`block truncate ${isDone(todo) ? 'text-faint line-through' : ''}`}>{label}</span>
      </Tooltip>
      <AvatarStack
        people={assignees.map((one) => ({ userId: one.id, name: one.name, email: '', isAgent: one.isAgent }))}
      />
    </li>
  )
}

/** The small things to do, with a line to add another. */
export default function TodosWidget({ data, actions, config }: CockpitWidgetProps) {
  const t = useText()
  const [showsDone, setShowsDone] = useState(false)
  const all = data.dashboard.todos
  // The progress bar and the counts refer to this cut list; the line for adding gets `all`.
  const todos = all.slice(0, readWidgetLimit(config, all.length))
  const done = todos.filter(isDone).length
  // Any status other than `done` counts as open, which matches the filter below.
  const open = todos.length - done
  const shown = todos.filter((todo) => showsDone || !isDone(todo))
  // Treats a missing flag as permission. It governs both the checkboxes and the line for adding.
  const canManage = actions.canManagePilotage !== false
  const { onTodoToggle, onCreateTodo } = actions
  return (
    <>
      <WidgetEyebrow
        icon={ListTodo}
        hue="emerald"
        label={t('cockpit.widgets.todos')}
        meta={
          open ||
          (done > 0 && (
            <span className="flex items-center gap-1 text-emerald">
              <CircleCheck size={12} aria-hidden />
              {done}
            </span>
          ))
        }
        trailing={
          done > 0 && (
            <IconButton
              size="sm"
              icon={showsDone ? <EyeOff /> : <Eye />}
              label={showsDone ? t('cockpit.todos.hideDone') : t('cockpit.todos.showDone', { count: done })}
              onClick={() => setShowsDone(!showsDone)}
            />
          )
        }
      />
      {todos.length > 0 && (
        <ProgressBar done={done} total={todos.length} fillClassName="bg-emerald" className="mb-2 shrink-0" />
      )}
      {shown.length > 0 ? (
        <FitToHeightList as="ul">
          {shown.map((todo) => (
            <TodoRow key={todo.id} todo={todo} onToggle={canManage ? onTodoToggle : undefined} />
          ))}
        </FitToHeightList>
      ) : done > 0 ? (
        <WidgetEmptyState
          icon={CircleCheck}
          tone="positive"
          title={t('cockpit.todos.allDone')}
          hint={t('cockpit.todos.completedSummary', { count: done })}
        />
      ) : (
        <WidgetEmptyState icon={ListTodo} title={t('cockpit.todos.emptyHint')} />
      )}
      {canManage && onCreateTodo && (
        <QuickAddLine
          name={`cockpit-todo:${data.orgSlug}/${data.wsSlug}`}
          at={{ orgSlug: data.orgSlug, wsSlug: data.wsSlug }}
          label={t('cockpit.todos.addPlaceholder')}
          shown={all}
          add={onCreateTodo}
          fallback="api.pilotage.createTodoFailed"
          className="mt-2 shrink-0 border-t border-line pt-2"
        />
      )}
    </>
  )
}
