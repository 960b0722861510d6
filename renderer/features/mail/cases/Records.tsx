import { Pencil, Plus, Trash2 } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'

interface Shown {
  id: string
  name: string
  detail: string
}

interface Props<Draft> {
  title: string
  hint: string
  emptyText: string
  records: readonly Shown[]
  /** What the form begins with; for a new record without an id. */
  draftOf(id: string | null): Draft
  isComplete(draft: Draft): boolean
  /** Rejects, so that the form keeps what was typed. */
  save(id: string | null, draft: Draft): Promise<void>
  remove(id: string): Promise<void>
  savedText: string
  removedText: string
  removeLabel(name: string): string
  question: { title: string; message(name: string): string; confirm: string }
  /** The fields of the form. */
  children(draft: Draft, change: (next: Partial<Draft>) => void, isNew: boolean): ReactNode
}

/** A short list of records with one form to add and change them. */
export function Records<Draft extends object>({ records, draftOf, children, question, ...props }: Props<Draft>) {
  const t = useText()
  const { addNotification } = useNotifications()
  const [form, setForm] = useState<{ id: string | null; draft: Draft } | null>(null)
  const [isBusy, setBusy] = useState(false)
  const [removed, setRemoved] = useState<Shown | null>(null)
  const attempt = async (work: () => Promise<void>, done: string) => {
    setBusy(true)
    try {
      await work()
      addNotification({ type: 'success', message: done })
    } catch (failure) {
      const message = safeErrorMessage(failure, t('mail.caseManagement.saveError'))
      addNotification({ type: 'error', message })
    }
    setBusy(false)
  }
  const open = (id: string | null) => setForm({ id, draft: draftOf(id) })
  return (
    <section aria-label={props.title}>
      <SectionHeading level={4} title={props.title}>
        <Button
          variant="ghost"
          size="sm"
          aria-expanded={form !== null}
          onClick={() => (form ? setForm(null) : open(null))}
        >
          <Plus size={14} aria-hidden />
          {t('common.add')}
        </Button>
      </SectionHeading>
      <p className="mb-2 text-xs text-muted">{props.hint}</p>
      {form && (
        <form
          className="mb-3 grid gap-3 rounded-lg border border-line p-3"
          onSubmit={(event) => {
            event.preventDefault()
            if (isBusy || !props.isComplete(form.draft)) return
            void attempt(async () => {
              await props.save(form.id, form.draft)
              setForm(null)
            }, props.savedText)
          }}
        >
          {children(form.draft, (next) => setForm({ ...form, draft: { ...form.draft, ...next } }), form.id === null)}
          <div className="flex justify-end gap-2">
            <Button variant="ghost" size="sm" onClick={() => setForm(null)}>
              {t('common.cancel')}
            </Button>
            <Button type="submit" variant="secondary" size="sm" disabled={isBusy || !props.isComplete(form.draft)}>
              {isBusy && <Spinner />}
              {t('common.save')}
            </Button>
          </div>
        </form>
      )}
      {records.length === 0 && !form && <p className="text-muted">{props.emptyText}</p>}
      {records.map((record) => (
        <div key={record.id} className="flex items-center gap-1 border-b border-line py-1.5 last:border-0">
          <div className="min-w-0 flex-1">
            <p className="truncate font-medium">{record.name}</p>
            <p className="truncate text-xs text-muted">{record.detail}</p>
          </div>
          <IconButton
            size="sm"
            icon={<Pencil />}
            label={`${t('common.edit')} ${record.name}`}
            onClick={() => open(record.id)}
          />
          <IconButton
            size="sm"
            icon={<Trash2 />}
            label={props.removeLabel(record.name)}
            onClick={() => setRemoved(record)}
          />
        </div>
      ))}
      <ConfirmDialog
        isOpen={removed !== null}
        danger
        title={question.title}
        message={question.message(removed?.name ?? '')}
        confirmLabel={question.confirm}
        onConfirm={() => {
          if (!removed) return
          setRemoved(null)
          void attempt(() => props.remove(removed.id), props.removedText)
        }}
        onCancel={() => setRemoved(null)}
      />
    </section>
  )
}
