/*
 * Asks before an agent is archived: it fixes the wording and the danger look of the shared confirm
 * dialog, and leaves opening, confirming and cancelling to its host.
 */
import { useText } from '../../../core/i18n.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'

interface Props {
  isOpen: boolean
  name: string
  onConfirm(): Promise<unknown>
  onCancel(): void
}

/**
 * `name` is taken out because it belongs in the message. The rest of the props go to
 * `ConfirmDialog` as they came.
 */
export function ArchiveDialog({ name, ...dialog }: Props) {
  const t = useText()
  return (
    <ConfirmDialog
      {...dialog}
      danger
      title={t('agent.confirm.archiveTitle')}
      message={t('agent.confirm.archiveMessage', { name })}
      confirmLabel={t('agent.confirm.archiveLabel')}
    />
  )
}
