/*
 * Takes names for new columns and queues them in an outbox that calls add, so that several can be
 * typed one after the other. The name being typed is a session draft of the scope: Escape closes
 * the form and keeps it, Cancel clears it. A name that failed can return to the field while the
 * form is open and empty. Names not yet found among the columns are listed above the form or its
 * button.
 */
import { Plus } from 'lucide-react'
import { useEffect, useRef, useState, type FormEvent } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { isThere } from '../../../../ui/forms/made-once.ts'
import { UnsentEntries } from '../../../../ui/forms/UnsentEntries.tsx'
import { useOutbox } from '../../../../ui/forms/useOutbox.ts'
import { useSessionDraft } from '../../../../ui/forms/useSessionDraft.ts'
import { Input } from '../../../../ui/Input.tsx'
import type { ColumnPlace } from '../../data/send-column.ts'
import { useProjectData, type ColumnOperations } from '../../page-context.ts'

interface Props {
  scopeId: string
  columns: readonly { id: string; name: string }[]
  /**
   * Required here: the board renders this form only where columns can be added.
   */
  add: NonNullable<ColumnOperations['addColumn']>
}

/** Adds columns at the end of the board. Enter adds one and goes on to the next; the button adds the last. */
export function AddStatusForm({ scopeId, columns, add }: Props) {
  const t = useText()
  // Starts closed even if a draft is left; the draft shows once the form is opened.
  const [isOpen, setOpen] = useState(false)
  const [name, setName] = useSessionDraft(`new-status:${scopeId}`)
  const { orgSlug, wsSlug, projectId } = useProjectData()
  const unsent = useOutbox<string, ColumnPlace>(
    `new-status:${scopeId}`,
    { orgSlug, wsSlug, projectId, scopeId },
    (entry) => add(entry.input, entry),
    'column.error.add',
    {
      // A closed form leaves what failed in the line above it.
      isEmpty: isOpen && name === '',
      write: setName,
    },
  )
  const { error } = unsent
  const opener = useRef<HTMLButtonElement>(null)
  const form = useRef<HTMLFormElement>(null)
  const field = useRef<HTMLInputElement>(null)
  const wasOpened = useRef(false)

  // Opening and closing both go through here, which marks that the person has acted. Until then
  // the effect below moves no focus, so the board can appear without losing it to this button.
  const turn = (open: boolean) => {
    setOpen(open)
    wasOpened.current = true
  }
  const cancel = () => {
    unsent.forgetReturned()
    setName('')
    turn(false)
  }
  // Runs after the switch is drawn, when the ref of the new field or button is set.
  useEffect(() => {
    if (wasOpened.current) (isOpen ? field : opener).current?.focus()
  }, [isOpen])
  // Only while the focus is inside. A column that arrives while the person is elsewhere doesn't
  // scroll the board.
  useEffect(() => {
    // Each new column pushes it further.
    if (form.current?.contains(document.activeElement)) form.current.scrollIntoView({ inline: 'nearest' })
  }, [columns.length])

  // Queues the trimmed name, ' Done ' as 'Done'. A name of blanks is not queued, but the field is
  // emptied all the same.
  const send = () => {
    if (name.trim()) unsent.add(name.trim())
    setName('')
  }
  // Reached by the button, since Enter in the field is caught before it submits. This is why the
  // button closes the form and Enter doesn't.
  const onSubmit = (event: FormEvent) => {
    event.preventDefault()
    send()
    turn(false)
  }

  return (
    <div className="w-70 shrink-0">
      <UnsentEntries
        entries={unsent.entries.filter((entry) => !isThere(entry, columns, (one) => one.name === entry.input))}
        onRetry={unsent.retry}
        onDrop={unsent.drop}
      />
      {!isOpen && (
        <button
          ref={opener}
          type="button"
          className="flex h-8 w-full items-center gap-2 rounded-md px-3 text-faint transition hover:bg-hover hover:text-ink"
          onClick={() => turn(true)}
        >
          <Plus size={14} aria-hidden />
          {t('project.addStatus')}
        </button>
      )}
      {isOpen && (
        <form ref={form} className="grid gap-2 rounded-lg border border-line-strong bg-surface p-2" onSubmit={onSubmit}>
          <Input
            ref={field}
            aria-label={t('project.statusNamePlaceholder')}
            placeholder={t('project.statusNamePlaceholder')}
            autoComplete="off"
            value={name}
            {...(error && { error })}
            onChange={(event) => setName(event.target.value)}
            onKeyDown={(event) => {
              // Keys pressed while an input method is composing are left to it. For Enter,
              // stopping the default keeps the browser from submitting and closing the form.
              if (event.nativeEvent.isComposing || (event.key !== 'Escape' && event.key !== 'Enter')) return
              event.preventDefault()
              if (event.key === 'Enter') send()
              // What was typed waits until the form is opened again.
              else turn(false)
            }}
          />
          <div className="flex justify-end gap-2">
            <Button variant="ghost" size="sm" onClick={cancel}>
              {t('common.cancel')}
            </Button>
            <Button type="submit" size="sm" disabled={!name.trim()}>
              {t('common.add')}
            </Button>
          </div>
        </form>
      )}
    </div>
  )
}
