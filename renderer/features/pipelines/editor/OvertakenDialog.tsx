import { useText } from '../../../core/i18n.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'

interface Props {
  isOpen: boolean
  onStay(): void
  onPublish(): void
}

/** Somebody else has published the same workflow meanwhile: theirs goes only if the person says so. */
export function OvertakenDialog({ isOpen, onStay, onPublish }: Props) {
  const t = useText()
  return (
    <ConfirmDialog
      isOpen={isOpen}
      title={t('pipelines.editor.overtakenTitle')}
      message={t('pipelines.editor.overtakenMessage')}
      confirmLabel={t('pipelines.editor.overtakenConfirm')}
      cancelLabel={t('pipelines.editor.overtakenStay')}
      danger
      onCancel={onStay}
      onConfirm={onPublish}
    />
  )
}
