/*
 * Turns an AI task into a TaskRow: the texts, tint and link come from the task-texts helpers,
 * while the icon and the actions are chosen here. Whether readAt is set decides both the unread
 * look and which way the toggle goes. A running task shows its progress and offers no dismiss
 * button. Tasks of type mission with log entries also list their steps in a small scrolling box.
 */
import { Check, CircleAlert, X } from 'lucide-react'
import type { AiTask, AiTaskLogEntry } from '../../contexts/ai-tasks/task.ts'
import { useAiTasks } from '../../contexts/ai-tasks.tsx'
import { useText } from '../../core/i18n.ts'
import { IconButton } from '../../ui/IconButton.tsx'
import { Spinner } from '../../ui/Spinner.tsx'
import { ReadToggle } from '../activity/ReadToggle.tsx'
import { ON_HOVER } from '../activity/rows.ts'
import { aiTaskLink, aiTaskStatusTint, aiTaskSubtitle, aiTaskTitle } from './task-texts.ts'
import { TaskRow } from './TaskRow.tsx'

function AiTaskStatusIcon({ task: { status, resolutionStatus } }: { task: AiTask }) {
  if (status === 'running') return <Spinner size={15} />
  // Completion alone is not enough: a complete task gets the check mark if resolutionStatus is
  // empty or 'done', and the alert icon for any other resolution. Statuses besides running and
  // complete get the alert icon too.
  const isDone = status === 'complete' && (!resolutionStatus || resolutionStatus === 'done')
  return isDone ? <Check size={15} aria-hidden /> : <CircleAlert size={15} aria-hidden />
}

/**
 * Looked up by a step's status, so the keys have to cover every status that AiTaskLogEntry allows.
 */
const STEP_ICONS = {
  running: <Spinner size={12} />,
  success: <Check size={12} aria-hidden className="text-success" />,
  error: <CircleAlert size={12} aria-hidden className="text-error" />,
}

/**
 * stepNumber serves as the React key and must be unique within one task's logs.
 */
const Steps = ({ logs }: { logs: AiTaskLogEntry[] }) => (
  // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- it scrolls, and keys must reach it too
  <ol tabIndex={0} className="mt-2 max-h-40 overflow-y-auto rounded-md border border-line bg-surface px-2.5 py-1.5">
    {logs.map(({ stepNumber, toolId, reasonSummary, status, error }) => (
      <li key={stepNumber} className="flex items-start gap-2 py-1 text-2xs leading-4 text-muted">
        <span className="mt-0.5 shrink-0">{STEP_ICONS[status]}</span>
        <span className="min-w-0">
          <span className="block truncate font-mono text-ink">{toolId}</span>
          {reasonSummary && <span className="block truncate">{reasonSummary}</span>}
          {error && <span className="block truncate text-error">{error}</span>}
        </span>
      </li>
    ))}
  </ol>
)

interface Props {
  task: AiTask
  position: number
  onFollow(): void
}

export function AiTaskRow({ task, position, onFollow }: Props) {
  const t = useText()
  const { markTaskRead, markTaskUnread, removeTask } = useAiTasks()
  // The row's time is updatedAt, with createdAt standing in until there has been an update.
  const { id, type, status, progress, readAt, logs, updatedAt, createdAt } = task
  const isRunning = status === 'running'
  const isUnread = !readAt
  // Worked out once because the subtitle is built with it and both actions use it to say which
  // task they are about.
  const title = aiTaskTitle(task)
  // May be empty, in which case the row gets no link; otherwise its label is a text key that is
  // translated below.
  const link = aiTaskLink(task)
  return (
    <TaskRow
      icon={<AiTaskStatusIcon task={task} />}
      tint={aiTaskStatusTint(task)}
      title={title}
      subtitle={aiTaskSubtitle(task, title)}
      isUnread={isUnread}
      progress={isRunning ? progress : undefined}
      time={updatedAt ?? createdAt}
      link={link && { to: link.to, label: t(link.label) }}
      position={position}
      onFollow={onFollow}
      actions={
        <>
          <ReadToggle
            isUnread={isUnread}
            about={title}
            onToggle={() => (isUnread ? markTaskRead(id) : markTaskUnread(id))}
          />
          {!isRunning && (
            <IconButton
              icon={<X />}
              label={t('aiTasks.dismissTask')}
              about={title}
              size="sm"
              className={ON_HOVER}
              onClick={() => removeTask(id)}
            />
          )}
        </>
      }
    >
      {type === 'mission' && logs?.length ? <Steps logs={logs} /> : null}
    </TaskRow>
  )
}
