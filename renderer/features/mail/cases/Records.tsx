import { Pencil, Plus, Trash2 } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { TextDifferences } from '../../../ui/compare/TextDifferences.tsx'
import { useFormDraft } from '../../../ui/forms/useFormDraft.ts'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'

interface Shown {
  id: string
  name: string
  detail: string
}

interface FormProps<Draft> {
  title: string
  /** Under which what is not saved yet is kept. */
  draftName: string
  /** What the form begins with; for a new record without an id. */
  draftOf(id: string | null): Draft
  isComplete(draft: Draft): boolean
  /** Rejects, so that the form keeps what was typed. `begun` is the record on which its person began to write. */
  save(id: string | null, draft: Draft, begun: Draft): Promise<void>
  savedText: string
  /** The fields of the form. */
  children(draft: Draft, change: (next: Partial<Draft>) => void, isNew: boolean): ReactNode
}

function RecordForm<Draft extends object>({ id, onClose, ...props }: FormProps<Draft> & OpenForm) {
  const t = useText()
  const { addNotification } = useNotifications()
  const original = props.draftOf(id)
  const { form, begun, change, taken, giveUp } = useFormDraft(`${props.draftName}.${id ?? 'new'}`, original)
  const { isBusy, contested, submit } = useSubmission(true, 'mail.caseManagement.saveError', props.title, {
    onError: (message) => addNotification({ type: 'error', message }),
  })
  return (
    <form
      className="mb-3 grid gap-3 rounded-lg border border-line p-3"
      onSubmit={(event) => {
        event.preventDefault()
        if (!props.isComplete(form)) return
        void submit(
          async () => {
            // Whoever was shown what others have written decides over that.
            await props.save(id, form, contested.length ? original : begun)
            taken()
          },
          () => {
            addNotification({ type: 'success', message: props.savedText })
            onClose()
          },
        )
      }}
    >
      {props.children(form, change, id === null)}
      {contested.length > 0 && <TextDifferences texts={contested} />}
      <div className="flex justify-end gap-2">
        <Button
          variant="ghost"
          size="sm"
          onClick={() => {
            giveUp(isBusy)
            onClose()
          }}
        >
          {t(isBusy ? 'common.close' : 'common.cancel')}
        </Button>
        <Button type="submit" variant="secondary" size="sm" disabled={!props.isComplete(form)} aria-busy={isBusy}>
          {isBusy && <Spinner />}
          {t('common.save')}
        </Button>
      </div>
    </form>
  )
}
interface OpenForm {
  /** None for a new record. */
  id: string | null
  onClose(): void
}

interface Props<Draft> extends FormProps<Draft> {
  hint: string
  emptyText: string
  records: readonly Shown[]
  remove(id: string): Promise<void>
  removedText: string
  removeLabel(name: string): string
  question: { title: string; message(name: string): string; confirm: string }
}

/** A short list of records with one form to add and change them. */
export function Records<Draft extends object>({ records, question, ...props }: Props<Draft>) {
  const t = useText()
  const { addNotification } = useNotifications()
  const [open, setOpen] = useState<Pick<OpenForm, 'id'> | null>(null)
  const [removed, setRemoved] = useState<Shown | null>(null)
  const remove = async ({ id }: Shown) => {
    try {
      await props.remove(id)
      addNotification({ type: 'success', message: props.removedText })
    } catch (failure) {
      const message = safeErrorMessage(failure, t('mail.caseManagement.saveError'))
      addNotification({ type: 'error', message })
    }
  }
  return (
    <section aria-label={props.title}>
      <SectionHeading level={4} title={props.title}>
        <Button
          variant="ghost"
          size="sm"
          aria-expanded={open !== null}
          onClick={() => setOpen(open ? null : { id: null })}
        >
          <Plus size={14} aria-hidden />
          {t('common.add')}
        </Button>
      </SectionHeading>
      <p className="mb-2 text-xs text-muted">{props.hint}</p>
      {open && <RecordForm key={open.id} {...props} id={open.id} onClose={() => setOpen(null)} />}
      {records.length === 0 && !open && <p className="text-muted">{props.emptyText}</p>}
      {records.map((record) => (
        <div key={record.id} className="flex items-center gap-1 border-b border-line py-1.5 last:border-0">
          <div className="min-w-0 flex-1">
            <p className="truncate font-medium">{record.name}</p>
            <p className="truncate text-xs text-muted">{record.detail}</p>
          </div>
          <IconButton
            size="sm"
            icon={<Pencil />}
            label={phrase(t('common.edit'), ' ', record.name)}
            onClick={() => setOpen({ id: record.id })}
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
          void remove(removed)
        }}
        onCancel={() => setRemoved(null)}
      />
    </section>
  )
}
