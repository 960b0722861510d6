/*
 * A form of one line that adds cards by title. Submitting puts the title into an outbox and
 * empties the field at once, so the next one can be typed while earlier ones are still being sent.
 * The outbox calls addCard for each entry, and its entries feed the count of those on their way,
 * the button that retries the failed ones and the error text. What is typed is kept as a session
 * draft under the same key as the outbox.
 */
import { CloudUpload, Plus, RotateCw } from 'lucide-react'
import { useEffect, useRef, type FormEvent } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { useOutbox } from '../../../../ui/forms/useOutbox.ts'
import { useSessionDraft } from '../../../../ui/forms/useSessionDraft.ts'
import type { CardPlace } from '../../data/send-card.ts'
import { useProjectData, useProjectPlace, type CardOperations } from '../../page-context.ts'

interface Props {
  /** Of the board, and of the status unless the cards stand in one list. */
  draftKey: string
  /**
   * Undefined when the line belongs to no single status: the card is then sent without a columnId.
   */
  columnId: string | undefined
  /** Where there are several such lines. */
  columnName?: string
  /**
   * Never absent here: whoever draws the line must first check that cards can be added.
   */
  addCard: NonNullable<CardOperations['addCard']>
}

/** A line at the end of the cards in which one after the other is typed. */
export function AddRow({ draftKey, columnId, columnName, addCard }: Props) {
  const t = useText()
  const [title, setTitle] = useSessionDraft(`list-card:${draftKey}`)
  const { orgSlug, wsSlug, projectId } = useProjectData()
  const { scope } = useProjectPlace()
  // The second argument says where the cards belong, the third how one is sent. The entry itself
  // goes along with the input to addCard. The last argument tells the outbox whether the field is
  // empty and gives it a way to write a title back into it.
  const unsent = useOutbox<{ title: string }, CardPlace>(
    `list-card:${draftKey}`,
    { orgSlug, wsSlug, projectId, scopeId: scope?.id, columnId },
    (entry) => addCard({ ...entry.input, ...(columnId && { columnId }) }, entry),
    'card.error.addTask',
    { isEmpty: title === '', write: (card) => setTitle(card.title) },
  )
  const failed = unsent.entries.filter(({ state }) => state === 'failed')
  // Whatever has not failed counts as on its way: of 5 entries with 2 failed, 3 are shown as not
  // stored yet.
  const coming = unsent.entries.length - failed.length
  const field = useRef<HTMLInputElement>(null)
  useEffect(() => {
    // Each new card pushes the line down.
    if (document.activeElement === field.current) field.current?.scrollIntoView({ block: 'nearest' })
  }, [coming])

  const submit = (event: FormEvent) => {
    event.preventDefault()
    // A title of blanks alone is not sent and stays in the field.
    if (!title.trim()) return
    unsent.add({ title: title.trim() })
    setTitle('')
  }
  const label = t('listView.newTaskPlaceholder')
  return (
    <form
      className="group flex h-full min-w-0 flex-1 items-center gap-2 text-faint focus-within:text-accent-text"
      onSubmit={submit}
    >
      <Plus size={14} aria-hidden className="shrink-0" />
      <input
        ref={field}
        aria-label={columnName ? `${label} ${columnName}` : label}
        placeholder={label}
        autoComplete="off"
        value={title}
        aria-invalid={unsent.error !== ''}
        className="h-full min-w-40 flex-1 bg-transparent text-sm text-ink outline-none select-text"
        onChange={({ target }) => {
          // The outbox hears of each change as well as the draft, since it keeps an error of its
          // own beside the field.
          unsent.noteTyped(target.value)
          setTitle(target.value)
        }}
        onKeyDown={(event) => {
          // During composition, as with Japanese input, Escape belongs to the input method and
          // must not leave the field.
          if (event.key !== 'Escape' || event.nativeEvent.isComposing) return
          event.preventDefault()
          // Gives the focus back to the row around the field, from where the keyboard can go on.
          // The typed text stays.
          event.currentTarget.closest<HTMLElement>('[role="row"]')?.focus()
        }}
      />
      {coming > 0 && (
        <span role="status" className="flex shrink-0 items-center gap-1.5 text-xs text-faint">
          <CloudUpload size={14} aria-hidden />
          {t('forms.notStoredYetCount', { count: coming })}
        </span>
      )}
      {failed.length > 0 && (
        <button
          type="button"
          title={failed.map(({ input }) => input.title).join('\n')}
          className="flex shrink-0 items-center gap-1.5 text-xs text-error hover:underline"
          onClick={() => {
            // Each failed entry is retried under its own key, and those still on their way are
            // left alone.
            for (const { key } of failed) unsent.retry(key)
          }}
        >
          <RotateCw size={12} aria-hidden />
          {t('forms.sendFailedAgain', { count: failed.length })}
        </button>
      )}
      {unsent.error && (
        <span role="alert" className="min-w-0 truncate text-xs text-error">
          {unsent.error}
        </span>
      )}
    </form>
  )
}
