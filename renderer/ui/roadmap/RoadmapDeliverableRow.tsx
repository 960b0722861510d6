import { Trash2 } from 'lucide-react'
import { useState, type KeyboardEvent } from 'react'
import type { RoadmapDeliverable } from '../../api/roadmap.ts'
import { useText } from '../../core/i18n.ts'
import { Badge } from '../Badge.tsx'
import { IconButton } from '../IconButton.tsx'
import { nextPriority, priorityLookOf } from './priorities.ts'

interface Props {
  deliverable: RoadmapDeliverable
  disabled: boolean
  onUpdate(fields: Partial<RoadmapDeliverable>): void
  /** The next one is to be written at once. */
  onUpdateAndAdd(fields: Partial<RoadmapDeliverable>): void
  onRemove(): void
}

interface TitleProps extends Omit<Props, 'disabled'> {
  /** The title is there, and `isByKey` says whether the keyboard stays with it. */
  onDone(isByKey: boolean): void
}

/** What is typed stays here until it is a title, so that a key redraws this row alone. */
function TitleField({ deliverable, onUpdate, onUpdateAndAdd, onRemove, onDone }: TitleProps) {
  const t = useText()
  const [text, setText] = useState(deliverable.title)
  const title = text.trim()

  const commit = (isByKey: boolean) => {
    if (!title) return
    if (title !== deliverable.title) onUpdate({ title })
    onDone(isByKey)
  }
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.nativeEvent.isComposing) return
    if (event.key === 'Enter') {
      event.preventDefault()
      commit(true)
    } else if (event.key === 'Escape') {
      event.stopPropagation()
      if (deliverable.title.trim()) onDone(true)
      else onRemove()
    } else if (event.key === 'Tab' && !event.shiftKey) {
      event.preventDefault()
      if (!title) return
      onDone(false)
      onUpdateAndAdd({ title })
    }
  }
  return (
    <input
      autoFocus
      aria-label={t('roadmap.deliverableTitle')}
      placeholder={t('roadmap.deliverableTitlePlaceholder')}
      value={text}
      onChange={({ target }) => setText(target.value)}
      onKeyDown={onKeyDown}
      onBlur={() => commit(false)}
      className="quillon-input quillon-input-compact h-7! min-w-0 flex-1 basis-40"
    />
  )
}

type Look = 'read' | 'edit' | 'read-by-key'

export function RoadmapDeliverableRow({ disabled, ...props }: Props) {
  const { deliverable, onUpdate, onRemove } = props
  const t = useText()
  const { title, priority } = deliverable
  const [look, setLook] = useState<Look>(title.trim() ? 'read' : 'edit')
  const { label, badge, dot } = priorityLookOf(priority)
  return (
    <li className="group flex min-h-8 min-w-0 flex-wrap items-center gap-x-2 rounded-sm px-2 transition hover:bg-hover">
      <i aria-hidden className={`size-1.5 shrink-0 rounded-full ${dot}`} />
      {look === 'edit' ? (
        <TitleField {...props} onDone={(isByKey) => setLook(isByKey ? 'read-by-key' : 'read')} />
      ) : (
        <button
          type="button"
          autoFocus={look === 'read-by-key'}
          disabled={disabled}
          title={t('roadmap.editDeliverable')}
          onClick={() => setLook('edit')}
          className="min-h-7 min-w-0 flex-1 basis-40 cursor-text rounded-xs px-1.5 py-1 text-left leading-4.5 wrap-anywhere"
        >
          {title}
        </button>
      )}
      {priority && (
        <button
          type="button"
          disabled={disabled}
          aria-label={`${t('roadmap.priorityAria', { priority: t(label) })} ${title}`}
          title={t('roadmap.changePriority')}
          onClick={() => onUpdate({ priority: nextPriority(priority) })}
          className="shrink-0 rounded-sm transition hover:brightness-125"
        >
          <Badge variant={badge}>{t(label)}</Badge>
        </button>
      )}
      <IconButton
        size="sm"
        icon={<Trash2 />}
        label={title ? t('roadmap.removeDeliverable', { title }) : t('roadmap.removeUntitled')}
        tooltip={t('common.remove')}
        disabled={disabled}
        onClick={onRemove}
        className="opacity-0 disabled:opacity-0! group-focus-within:opacity-100 group-hover:opacity-100"
      />
    </li>
  )
}
