/*
 * Draws one step of a checklist: a checkbox, the title, and a delete button for those who may
 * edit. A click on the title swaps it for a text field. The row holds whether it is being edited,
 * the field holds the typed text, and the field hands back one title when it ends. The row then
 * closes the field and renames the step through the checklist of the card context if the title
 * differs.
 */
import { X } from 'lucide-react'
import { useRef, useState, type KeyboardEvent } from 'react'
import type { ChecklistItem } from '../../../api/cards.ts'
import { useText } from '../../../core/i18n.ts'
import { Checkbox } from '../../../ui/Checkbox.tsx'
import { useLeave } from '../../../ui/fields/useLeave.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { useCardDetail } from '../data/card-context.ts'

interface TitleProps {
  title: string
  onDone(title: string): void
}

/** Enter, or leaving the field, keeps what was typed; Escape doesn't. */
function StepTitle({ title, onDone }: TitleProps) {
  const t = useText()
  const [typed, setTyped] = useState(title)
  // One ending can set off another, as when Enter takes away a focused field and a blur follows.
  // The first call to finish wins. It is a ref because a second call in the same event would still
  // see the old value of a state.
  const isDone = useRef(false)
  const finish = (next: string) => {
    if (isDone.current) return
    isDone.current = true
    onDone(next)
  }
  // Blank or unchanged text is dropped here, and isDone drops text from a field that has already
  // finished.
  useLeave(() => {
    if (typed.trim() && typed !== title) finish(typed)
  })
  const onKeyDown = (event: KeyboardEvent) => {
    // While an input method is composing, Enter confirms the word and must not end the editing.
    if (event.nativeEvent.isComposing) return
    // The space is still typed, since only its way to handlers further up is cut off.
    if (event.key === ' ') event.stopPropagation()
    if (event.key !== 'Enter' && event.key !== 'Escape') return
    // The panel stays open.
    event.preventDefault()
    event.stopPropagation()
    // Escape hands back the old title, which the row finds equal and doesn't save. Enter on blank
    // text does nothing, so the field stays open.
    if (event.key === 'Escape') finish(title)
    else if (typed.trim()) finish(typed)
  }
  return (
    <input
      autoFocus
      autoComplete="off"
      aria-label={t('card.checklist.editItem')}
      value={typed}
      className="quillon-input quillon-input-compact -ml-2.75"
      onChange={({ target }) => setTyped(target.value)}
      onBlur={() => {
        if (typed.trim()) finish(typed)
      }}
      onKeyDown={onKeyDown}
    />
  )
}

export function ChecklistRow({ step }: { step: ChecklistItem }) {
  const t = useText()
  const { checklist, can } = useCardDetail()
  const [isEditing, setEditing] = useState(false)
  const button = useRef<HTMLButtonElement>(null)
  const { id, title, done } = step
  const look = `min-w-0 flex-1 py-1 text-left wrap-anywhere ${done ? 'text-faint line-through' : ''}`
  // The button for the title exists only after the next render, so focusing it waits for a frame.
  // The focus is moved only if an input still has it, as after Enter or Escape. After a blur it is
  // left where the person went.
  const finish = (next: string) => {
    setEditing(false)
    if (next !== title) checklist.rename(id, next)
    // The field that had the focus goes away.
    if (document.activeElement instanceof HTMLInputElement) requestAnimationFrame(() => button.current?.focus())
  }
  return (
    <li className="group flex min-h-8 items-center gap-2.5">
      <Checkbox
        checked={done}
        ariaLabel={title}
        disabled={!can.edit}
        onChange={(next) => checklist.setDone(id, next)}
        className="disabled:opacity-100"
      />
      {isEditing ? (
        <StepTitle title={title} onDone={finish} />
      ) : can.edit ? (
        <button ref={button} type="button" className={`rounded-xs ${look}`} onClick={() => setEditing(true)}>
          {title}
        </button>
      ) : (
        <span className={look}>{title}</span>
      )}
      {can.edit && !isEditing && (
        <IconButton
          size="sm"
          icon={<X />}
          label={t('card.checklist.deleteItem', { title })}
          tooltip={t('common.delete')}
          className="opacity-0 group-hover:opacity-100 focus-visible:opacity-100 pointer-coarse:opacity-100"
          onClick={() => checklist.remove(id)}
        />
      )}
    </li>
  )
}
