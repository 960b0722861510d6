import { Plus } from 'lucide-react'
import { useEffect, useRef, useState, type FormEvent } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { useSubmission } from '../../../../ui/forms/useSubmission.ts'
import { Input } from '../../../../ui/Input.tsx'

/** Adds a column at the end of the board. */
export function AddStatusForm({ onAdd }: { onAdd(name: string): Promise<void> }) {
  const t = useText()
  const [isOpen, setOpen] = useState(false)
  const [name, setName] = useState('')
  const { isBusy, error, submit } = useSubmission(isOpen, 'column.error.add', t('project.addStatus'))
  const opener = useRef<HTMLButtonElement>(null)
  const field = useRef<HTMLInputElement>(null)
  const wasOpened = useRef(false)

  const turn = (open: boolean) => {
    setName('')
    setOpen(open)
    wasOpened.current = true
  }
  useEffect(() => {
    if (wasOpened.current) (isOpen ? field : opener).current?.focus()
  }, [isOpen])
  useEffect(() => {
    if (error) field.current?.focus()
  }, [error])

  const onSubmit = (event: FormEvent) => {
    event.preventDefault()
    if (!name.trim()) return
    void submit(
      () => onAdd(name.trim()),
      () => turn(false),
    )
  }

  if (!isOpen)
    return (
      <button
        ref={opener}
        type="button"
        className="flex h-8 w-70 shrink-0 items-center gap-2 rounded-md px-3 text-faint transition hover:bg-hover hover:text-ink"
        onClick={() => turn(true)}
      >
        <Plus size={14} aria-hidden />
        {t('project.addStatus')}
      </button>
    )
  return (
    <form
      className="grid h-fit w-70 shrink-0 gap-2 rounded-lg border border-line-strong bg-surface p-2"
      onSubmit={onSubmit}
    >
      <Input
        ref={field}
        aria-label={t('project.statusNamePlaceholder')}
        placeholder={t('project.statusNamePlaceholder')}
        autoComplete="off"
        value={name}
        {...(error && { error })}
        onChange={(event) => setName(event.target.value)}
        onKeyDown={(event) => {
          if (event.key !== 'Escape' || event.nativeEvent.isComposing) return
          event.preventDefault()
          turn(false)
        }}
      />
      <div className="flex justify-end gap-2">
        <Button variant="ghost" size="sm" onClick={() => turn(false)}>
          {t('common.cancel')}
        </Button>
        <Button type="submit" size="sm" disabled={!name.trim()} aria-busy={isBusy}>
          {t(isBusy ? 'common.adding' : 'common.add')}
        </Button>
      </div>
    </form>
  )
}
