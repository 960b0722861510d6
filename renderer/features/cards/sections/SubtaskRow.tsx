/*
 * Draws one subtask with its checkbox, title, priority and delete button. It keeps no state of its
 * own: the tick follows the subtask it is given, the checkbox and the delete button call back into
 * the list, and a press on the title opens the subtask through the card context.
 */
import { Trash2 } from 'lucide-react'
import type { Subtask } from '../../../api/cards.ts'
import { useText } from '../../../core/i18n.ts'
import { getPriorityLabel, PRIORITY_DOT_CLASSES, PRIORITY_TEXT_CLASSES } from '../../../ui/cards/priority.ts'
import { Checkbox } from '../../../ui/Checkbox.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { useCardDetail } from '../data/card-context.ts'

interface Props {
  subtask: Subtask
  /**
   * Without it the checkbox still shows the status but is disabled.
   */
  onToggle: (() => void) | undefined
  /**
   * In SubtaskList this opens the confirmation and does not delete by itself. Without it the
   * button is left out.
   */
  onDelete: (() => void) | undefined
}

/**
 * The delete button is transparent, not absent, until the row is hovered. It can thus be reached
 * with the keyboard and shows itself on focus, and with a coarse pointer it is visible throughout.
 */
export function SubtaskRow({ subtask, onToggle, onDelete }: Props) {
  const t = useText()
  const { openCard } = useCardDetail()
  const { priority } = subtask
  // Also goes into the labels of the checkbox and the delete button, so that they name something
  // even for a subtask without a title.
  const title = subtask.title || t('common.untitled')
  const isDone = subtask.status === 'done'
  return (
    <li className="group flex min-h-9 items-center gap-2.5">
      <Checkbox
        checked={isDone}
        ariaLabel={t('subtask.markDone', { title })}
        disabled={!onToggle}
        onChange={() => onToggle?.()}
        className="disabled:opacity-100"
      />
      <button
        type="button"
        className={`min-w-0 flex-1 truncate rounded-xs py-1 text-left hover:underline ${isDone ? 'text-faint line-through' : ''}`}
        onClick={() => openCard(subtask)}
      >
        {title}
      </button>
      {priority && (
        <span
          className={`inline-flex shrink-0 items-center gap-1.5 text-xs font-medium ${PRIORITY_TEXT_CLASSES[priority]}`}
        >
          <i aria-hidden className={`size-1.5 rounded-full ${PRIORITY_DOT_CLASSES[priority]}`} />
          {getPriorityLabel(t, priority)}
        </span>
      )}
      {onDelete && (
        <IconButton
          size="sm"
          icon={<Trash2 />}
          label={t('subtask.delete', { title })}
          tooltip={t('common.delete')}
          className="opacity-0 group-hover:opacity-100 focus-visible:opacity-100 pointer-coarse:opacity-100"
          onClick={onDelete}
        />
      )}
    </li>
  )
}
