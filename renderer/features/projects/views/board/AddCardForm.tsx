/*
 * Takes titles and descriptions for new cards and queues them in an outbox, which sends them
 * through onAdd while the form is free for the next one. The typed text lives in session drafts of
 * the column: Escape closes the form and keeps it, Cancel clears it. Queued entries stand above
 * the form, or above its opening button, until the column shows the card. What failed can be
 * written back into the fields, but only while the form is open and empty.
 */
import { Plus } from 'lucide-react'
import { useEffect, useRef, useState, type FormEvent } from 'react'
import { useWorkspaceSlugs } from '../../../../contexts/org-workspace.tsx'
import { useText } from '../../../../core/i18n.ts'
import { AutocompleteInput } from '../../../../ui/autocomplete/AutocompleteInput.tsx'
import { AutocompleteTextarea } from '../../../../ui/autocomplete/AutocompleteTextarea.tsx'
import { Button } from '../../../../ui/Button.tsx'
import { UnsentEntries } from '../../../../ui/forms/UnsentEntries.tsx'
import { isThere, type Attempt } from '../../../../ui/forms/made-once.ts'
import { useOutbox } from '../../../../ui/forms/useOutbox.ts'
import { useSessionDraft } from '../../../../ui/forms/useSessionDraft.ts'
import type { CardPlace } from '../../data/send-card.ts'

/**
 * As queued by add: the title is trimmed and not empty, and the description is there only if it
 * has text.
 */
interface TypedCard {
  title: string
  description?: string
}

interface Props {
  /**
   * A card counts as stored when this promise resolves. The attempt is the outbox entry itself.
   */
  onAdd(card: TypedCard, attempt: Attempt): Promise<void>
  /** What the column shows already. */
  cards: readonly { id: string; title: string }[]
  projectId: string
  scopeId: string
  columnId: string
  columnName: string
}

/**
 * Adds cards at the end of a column. Enter adds one and goes on to the next; the button adds the last. What was typed
 * waits for whoever looks elsewhere in between.
 */
export function AddCardForm({ onAdd, cards, projectId, scopeId, columnId, columnName }: Props) {
  const t = useText()
  // The column's id is in the key, so each column keeps a draft of its own.
  const [title, setTitle] = useSessionDraft(`new-card:${columnId}:title`)
  const [description, setDescription] = useSessionDraft(`new-card:${columnId}:description`)
  // Starts open if a draft is left, so that the typed text is in sight again.
  const [isOpen, setOpen] = useState(title !== '' || description !== '')
  const form = useRef<HTMLFormElement>(null)
  const opener = useRef<HTMLButtonElement>(null)
  const field = useRef<HTMLInputElement>(null)
  // False until the opener is pressed. It keeps a form that starts open because of a draft from
  // taking the focus when the board appears.
  const wasOpened = useRef(false)
  /** The newest one that is stored: who doesn't see the column hears of it. */
  const [added, setAdded] = useState('')
  const unsent = useOutbox<TypedCard, CardPlace>(
    `new-card:${columnId}`,
    { ...useWorkspaceSlugs(), projectId, scopeId, columnId },
    async (entry) => {
      // If this rejects, the next line is skipped and the card is not announced as added.
      await onAdd(entry.input, entry)
      setAdded(entry.input.title)
    },
    'card.error.add',
    {
      // A closed form leaves what failed in the line above it.
      isEmpty: isOpen && title === '' && description === '',
      // A missing description becomes an empty string, since the draft holds plain text.
      write(card) {
        setTitle(card.title)
        setDescription(card.description ?? '')
      },
    },
  )
  const { error } = unsent

  const empty = () => {
    setTitle('')
    setDescription('')
  }
  const open = () => {
    wasOpened.current = true
    setOpen(true)
  }
  // Escape only closes; this also gives up the typed text and whatever the outbox had returned.
  const cancel = () => {
    unsent.forgetReturned()
    empty()
    setOpen(false)
  }
  // The button and the form replace each other, and the focus would be lost with the one that
  // goes. Opening moves it to the title, closing moves it back to the button.
  useEffect(() => {
    if (wasOpened.current) (isOpen ? field : opener).current?.focus()
  }, [isOpen])
  const { length } = unsent.entries
  useEffect(() => {
    // Its buttons and the message may lie below the edge, and each new card pushes it down.
    if (!form.current?.contains(document.activeElement)) return
    // Put off to the next frame, and cancelled if the form changes again or goes away before that.
    const frame = requestAnimationFrame(() => form.current?.scrollIntoView({ block: 'nearest' }))
    return () => cancelAnimationFrame(frame)
  }, [isOpen, error, length])

  // Answers whether a card was queued; a blank title leaves the fields as they are. Spreading an
  // empty string adds no property, so ' Milk ' with a blank description is queued as just { title:
  // 'Milk' }.
  const add = () => {
    if (!title.trim()) return false
    const text = description.trim()
    unsent.add({ title: title.trim(), ...(text && { description: text }) })
    empty()
    return true
  }
  // Closes only if something was queued. Enter in the title calls add directly and so leaves the
  // form open.
  const submit = (event: FormEvent) => {
    event.preventDefault()
    if (add()) setOpen(false)
  }

  // First child in both the open and the closed form, so React keeps these elements when it
  // switches. Entries already found among the column's cards are left out, or the card would show
  // twice.
  const waiting = (
    <>
      <UnsentEntries
        entries={unsent.entries.filter((entry) => !isThere(entry, cards, (one) => one.title === entry.input.title))}
        onRetry={unsent.retry}
        onDrop={unsent.drop}
      />
      <p role="status" className="sr-only">
        {added && t('card.added', { title: added })}
      </p>
    </>
  )
  if (!isOpen)
    return (
      <>
        {waiting}
        <button
          ref={opener}
          data-adds
          type="button"
          className="mt-1 flex h-8 w-full items-center gap-2 rounded-md px-3 text-faint transition hover:bg-hover hover:text-ink"
          onClick={open}
        >
          <Plus size={14} aria-hidden />
          {t('card.addCard')} <span className="sr-only">{columnName}</span>
        </button>
      </>
    )
  const place = { projectId, scopeId, columnId }
  return (
    <>
      {waiting}
      {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- Escape closes it from any of its fields */}
      <form
        ref={form}
        className="mt-2 grid gap-2 rounded-lg border border-line-strong bg-surface p-2"
        onSubmit={submit}
        onKeyDown={(event) => {
          // An Escape that a field has already used, or that belongs to an input method still
          // composing, must not close the form.
          if (event.key !== 'Escape' || event.defaultPrevented || event.nativeEvent.isComposing) return
          event.preventDefault()
          // What was typed waits until the form is opened again.
          setOpen(false)
        }}
      >
        <AutocompleteInput
          ref={field}
          aria-label={t('card.titlePlaceholder')}
          placeholder={t('card.titlePlaceholder')}
          value={title}
          onChange={setTitle}
          autocomplete={{ ...place, fieldName: 'card.title' }}
          onKeyDown={(event) => {
            // While an input method is composing, Enter belongs to it. Otherwise the default is
            // stopped, because the browser would submit the form and that closes it.
            if (event.nativeEvent.isComposing || event.key !== 'Enter') return
            event.preventDefault()
            add()
          }}
        />
        <AutocompleteTextarea
          aria-label={t('card.descriptionPlaceholder')}
          placeholder={t('card.descriptionPlaceholder')}
          value={description}
          onChange={setDescription}
          autocomplete={{ ...place, fieldName: 'card.description', siblingFields: { title, columnName } }}
        />
        {error && (
          <p role="alert" className="text-xs text-error">
            {error}
          </p>
        )}
        <div className="flex justify-end gap-2">
          <Button variant="ghost" size="sm" onClick={cancel}>
            {t('common.cancel')}
          </Button>
          <Button type="submit" size="sm" disabled={!title.trim()}>
            {t('common.add')}
          </Button>
        </div>
      </form>
    </>
  )
}
