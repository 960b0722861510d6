import { Plus } from 'lucide-react'
import { useRef, useState, type FormEvent } from 'react'
import { safeErrorMessage } from '../../../../core/errors.ts'
import { useText } from '../../../../core/i18n.ts'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { useSessionDraft } from '../../../../ui/forms/useSessionDraft.ts'
import type { CardOperations } from '../../page-context.ts'

interface Props {
  /** Of the board, and of the status unless the cards stand in one list. */
  draftKey: string
  columnId: string | undefined
  addCard: NonNullable<CardOperations['addCard']>
}

/** A line at the end of the cards in which one more is typed. */
export function AddRow({ draftKey, columnId, addCard }: Props) {
  const t = useText()
  const [title, setTitle] = useSessionDraft(`list-card:${draftKey}`)
  const [isAdding, setAdding] = useState(false)
  const [error, setError] = useState('')
  /** Read at once: two quick presses add one card. */
  const isBusy = useRef(false)

  const submit = async (event: FormEvent) => {
    event.preventDefault()
    if (!title.trim() || isBusy.current) return
    isBusy.current = true
    setAdding(true)
    setError('')
    try {
      await addCard({ title: title.trim(), ...(columnId && { columnId }) })
      setTitle('')
    } catch (failure) {
      setError(safeErrorMessage(failure, t('card.error.addTask')))
    }
    isBusy.current = false
    setAdding(false)
  }
  const label = t('listView.newTaskPlaceholder')
  return (
    <form
      className="group flex h-full min-w-0 flex-1 items-center gap-2 text-faint focus-within:text-accent-text"
      onSubmit={(event) => void submit(event)}
    >
      <Plus size={14} aria-hidden className="shrink-0" />
      <input
        aria-label={label}
        placeholder={label}
        autoComplete="off"
        value={title}
        readOnly={isAdding}
        aria-busy={isAdding}
        aria-invalid={error !== ''}
        className="h-full min-w-40 flex-1 bg-transparent text-sm text-ink outline-none select-text"
        onChange={(event) => setTitle(event.target.value)}
        onKeyDown={(event) => {
          if (event.key !== 'Escape' || event.nativeEvent.isComposing) return
          event.preventDefault()
          event.currentTarget.closest<HTMLElement>('[role="row"]')?.focus()
        }}
      />
      {isAdding && (
        <span role="status" className="flex shrink-0 items-center gap-1.5 text-xs text-muted">
          <Spinner />
          {t('common.adding')}
        </span>
      )}
      {error && (
        <span role="alert" className="min-w-0 truncate text-xs text-error">
          {error}
        </span>
      )}
    </form>
  )
}
