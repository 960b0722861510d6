import type { DocumentFolder } from '../../../api/document-folders.ts'
import { useText } from '../../../core/i18n.ts'
import { FormDialog } from '../../../ui/forms/FormDialog.tsx'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { Input } from '../../../ui/Input.tsx'

interface Props {
  isOpen: boolean
  create(name: string): Promise<DocumentFolder>
  onCreated(folder: DocumentFolder): void
  onClose(): void
}

export function NewFolderDialog({ isOpen, create, onCreated, onClose }: Props) {
  const t = useText()
  const [name, setName, taken] = useSessionDraft('new-folder')
  const title = t('docSidebar.newFolderTitle')
  const { isBusy, error, submit } = useSubmission(isOpen, 'documents.createFolderError', title)
  return (
    <FormDialog
      isOpen={isOpen}
      title={title}
      submitLabel={t('common.create')}
      busyLabel={t('common.creating')}
      isBusy={isBusy}
      canSubmit={name.trim() !== ''}
      error={error}
      onSubmit={() =>
        void submit(
          () => create(name.trim()),
          (folder) => {
            taken(name)
            onCreated(folder)
          },
        )
      }
      onClose={onClose}
    >
      <Input
        autoFocus
        id="folder-name-input"
        label={t('docSidebar.newFolderName')}
        placeholder={t('docSidebar.newFolderNamePlaceholder')}
        maxLength={120}
        value={name}
        onChange={({ target }) => setName(target.value)}
      />
    </FormDialog>
  )
}
