import { Plus } from 'lucide-react'
import { useEffect, useRef, useState, type FormEvent } from 'react'
import { safeErrorMessage } from '../../../../core/errors.ts'
import { useText } from '../../../../core/i18n.ts'
import { AutocompleteInput } from '../../../../ui/autocomplete/AutocompleteInput.tsx'
import { AutocompleteTextarea } from '../../../../ui/autocomplete/AutocompleteTextarea.tsx'
import { Button } from '../../../../ui/Button.tsx'
import { useSessionDraft } from '../../../../ui/forms/useSessionDraft.ts'

interface Props {
  onAdd(card: { title: string; description?: string }): Promise<void>
  projectId: string
  scopeId: string
  columnId: string
  columnName: string
}

/** Adds a card at the end of a column. What was typed waits for whoever looks elsewhere in between. */
export function AddCardForm({ onAdd, projectId, scopeId, columnId, columnName }: Props) {
  const t = useText()
  const [title, setTitle] = useSessionDraft(`new-card:${columnId}:title`)
  const [description, setDescription] = useSessionDraft(`new-card:${columnId}:description`)
  const [isOpen, setOpen] = useState(title !== '' || description !== '')
  const [isAdding, setAdding] = useState(false)
  const [error, setError] = useState('')
  /** Read at once: two quick presses add one card. */
  const isBusy = useRef(false)
  const opener = useRef<HTMLButtonElement>(null)
  const field = useRef<HTMLInputElement>(null)
  const wasOpened = useRef(false)

  const empty = () => {
    setTitle('')
    setDescription('')
    setError('')
  }
  const open = () => {
    empty()
    wasOpened.current = true
    setOpen(true)
  }
  const close = () => {
    empty()
    setOpen(false)
  }
  useEffect(() => {
    if (wasOpened.current) (isOpen ? field : opener).current?.focus()
  }, [isOpen])
  useEffect(() => {
    if (error && !isAdding) field.current?.focus()
  }, [error, isAdding])

  const submit = async (event: FormEvent) => {
    event.preventDefault()
    if (!title.trim() || isBusy.current) return
    isBusy.current = true
    setAdding(true)
    setError('')
    try {
      const text = description.trim()
      await onAdd({ title: title.trim(), ...(text && { description: text }) })
      close()
    } catch (failure) {
      setError(safeErrorMessage(failure, t('card.error.add')))
    }
    isBusy.current = false
    setAdding(false)
  }

  if (!isOpen)
    return (
      <button
        ref={opener}
        type="button"
        className="mt-1 flex h-8 w-full items-center gap-2 rounded-md px-3 text-faint transition hover:bg-hover hover:text-ink"
        onClick={open}
      >
        <Plus size={14} aria-hidden />
        {t('card.addCard')}
      </button>
    )
  const place = { projectId, scopeId, columnId }
  return (
    <form
      className="mt-2 grid gap-2 rounded-lg border border-line-strong bg-surface p-2"
      onSubmit={(event) => void submit(event)}
    >
      <AutocompleteInput
        ref={field}
        aria-label={t('card.titlePlaceholder')}
        placeholder={t('card.titlePlaceholder')}
        value={title}
        onChange={setTitle}
        disabled={isAdding}
        autocomplete={{ ...place, fieldName: 'card.title' }}
        onKeyDown={(event) => {
          if (event.key !== 'Escape' || event.nativeEvent.isComposing) return
          event.preventDefault()
          if (!isBusy.current) close()
        }}
      />
      <AutocompleteTextarea
        aria-label={t('card.descriptionPlaceholder')}
        placeholder={t('card.descriptionPlaceholder')}
        value={description}
        onChange={setDescription}
        disabled={isAdding}
        autocomplete={{ ...place, fieldName: 'card.description', siblingFields: { title, columnName } }}
      />
      {error && (
        <p role="alert" className="text-xs text-error">
          {error}
        </p>
      )}
      <div className="flex justify-end gap-2">
        <Button variant="ghost" size="sm" disabled={isAdding} onClick={close}>
          {t('common.cancel')}
        </Button>
        <Button type="submit" size="sm" disabled={isAdding || !title.trim()}>
          {t(isAdding ? 'common.adding' : 'common.add')}
        </Button>
      </div>
    </form>
  )
}
