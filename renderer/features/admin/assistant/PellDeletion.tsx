/*
 * Whether the question is open lies with the caller: a non-null `doomed` opens it, and `onClose`
 * has to make it null again. Confirming runs `remove` with the id through the submission, which
 * also supplies the error shown in the dialog.
 */
import { useText } from '../../../core/i18n.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'

export interface Doomed {
  id: string
  /** What people call it. */
  label: string
}

interface Props {
  doomed: Doomed | null
  remove(id: string): Promise<unknown>
  onClose(): void
  onRemoved?(): void
}

/** Asks before something is deleted for good. A failure leaves the question open and says so in it. */
export function PellDeletion({ doomed, remove, onClose, onRemoved }: Props) {
  const t = useText()
  const title = t('admin.pell.deleteTitle')
  const { error, submit } = useSubmission(doomed !== null, 'admin.pell.actionError', title)
  return (
    <ConfirmDialog
      isOpen={doomed !== null}
      danger
      title={title}
      message={`${t('admin.pell.deleteMessage')} — ${doomed?.label ?? ''}`}
      confirmLabel={t('admin.pell.delete')}
      cancelLabel={t('admin.pell.cancel')}
      onConfirm={() =>
        doomed &&
        submit(
          () => remove(doomed.id),
          () => {
            // Closes the question before telling the caller, whose `onRemoved` may take away the
            // panel around this dialog.
            onClose()
            onRemoved?.()
          },
        )
      }
      onCancel={onClose}
    >
      {error && (
        <p role="alert" className="text-xs text-error">
          {error}
        </p>
      )}
    </ConfirmDialog>
  )
}
