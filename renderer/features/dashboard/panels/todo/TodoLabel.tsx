/*
 * Shows a to-do's text with a pencil that swaps it for a text field. Text goes from the field into
 * the draft, the kept session text and a ref; leaving the field runs the save. Enter saves by
 * blurring the field, while Escape drops the draft. The field closes only once the saved text is
 * still what it says, so a failure or further typing leaves it open.
 */
import { Pencil } from 'lucide-react'
import { useRef, useState, type KeyboardEvent } from 'react'
import type { PilotageTodo } from '../../../../api/pilotage-records.ts'
import { safeErrorMessage } from '../../../../core/errors.ts'
import { useText } from '../../../../core/i18n.ts'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { Textarea } from '../../../../ui/Textarea.tsx'
import { useSessionDraft } from '../../../../ui/forms/useSessionDraft.ts'
import { useInHomePanels } from '../home-panels.ts'

/** What is to be done, changed in place. Nobody else's change replaces what is being typed. */
export function TodoLabel({ todo: { id, label, status } }: { todo: PilotageTodo }) {
  const t = useText()
  const { canManage, actions } = useInHomePanels()
  const [kept, keep] = useSessionDraft(`todo-label.${id}`)
  // An empty kept text counts as none, so the label is shown; any other opens the field at once.
  const [draft, setDraft] = useState(kept || null)
  const [error, setError] = useState('')
  /** Leaving the field saves, unless Escape was the reason. */
  const isCancelled = useRef(false)
  /** The text on its way to the cloud, and what the field says by now. */
  const sent = useRef<string>(null)
  // Needed as a ref because save goes on after its await with the draft of an older render.
  const newest = useRef(kept)
  /** Whoever ends with a key goes on from the pencil. */
  const isByKey = useRef(false)

  const stop = () => {
    setDraft(null)
    keep('')
    setError('')
  }
  const save = async () => {
    if (isCancelled.current || draft === null) return
    const next = draft.trim()
    // The same text is already on its way, so a second blur sends nothing.
    if (sent.current === next) return
    // Going back to the old label still has to be sent while another text is under way. With label
    // "A" and "B" on its way, typing "A" again sends "A"; otherwise "B" would stand.
    if (!next || (!sent.current && next === label)) return stop()
    sent.current = next
    try {
      await actions.changeTodo(id, { label: next })
      if (newest.current.trim() === next) stop()
    } catch (failure) {
      setError(safeErrorMessage(failure, t('cockpit.todoDetail.saveFailed')))
    }
    // A later save may have put its own text here, which must not be cleared by an earlier one.
    if (sent.current === next) sent.current = null
  }
  const onKeyDown = (event: KeyboardEvent<HTMLTextAreaElement>) => {
    // Enter that confirms an input method's composition must not save.
    if (event.nativeEvent.isComposing) return
    if (event.key === 'Enter' && !event.shiftKey) {
      event.preventDefault()
      isByKey.current = true
      event.currentTarget.blur()
    } else if (event.key === 'Escape') {
      event.preventDefault()
      event.stopPropagation()
      // Set before the field goes, so that a blur on its removal saves nothing.
      isCancelled.current = true
      isByKey.current = true
      stop()
    }
  }

  return (
    <div className="grid gap-1">
      {draft === null ? (
        <div className="flex items-start gap-2">
          <p
            className={`min-w-0 flex-1 py-1 text-md leading-6 font-semibold wrap-anywhere whitespace-pre-line ${status === 'done' ? 'text-faint line-through' : ''}`}
          >
            {label}
          </p>
          {canManage && (
            <IconButton
              icon={<Pencil />}
              label={t('cockpit.todoDetail.editLabel')}
              ref={(pencil) => {
                if (!pencil || !isByKey.current) return
                isByKey.current = false
                // Focus is taken only if nothing else has it, so whoever has moved on is not
                // pulled back.
                if (document.activeElement === document.body) pencil.focus()
              }}
              onClick={() => {
                isCancelled.current = false
                isByKey.current = false
                newest.current = label
                setDraft(label)
              }}
            />
          )}
        </div>
      ) : (
        <Textarea
          id={`todo-label-${id}`}
          rows={3}
          aria-label={t('cockpit.todoDetail.editLabel')}
          ref={(field) => field?.focus()}
          value={draft}
          onChange={({ target }) => {
            newest.current = target.value
            setDraft(target.value)
            keep(target.value)
          }}
          onBlur={() => void save()}
          onKeyDown={onKeyDown}
        />
      )}
      {error && (
        <p role="alert" className="text-xs leading-4 text-error">
          {error}
        </p>
      )}
    </div>
  )
}
