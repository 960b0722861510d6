/*
 * Asks for a name, creates the folder and hands it to onCreated, keeping the typed name in a
 * session draft meanwhile.
 */
import type { DocumentFolder } from '../../../api/document-folders.ts'
import { useText } from '../../../core/i18n.ts'
import { NameDialog } from '../../../ui/forms/NameDialog.tsx'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'

interface Props {
  isOpen: boolean
  create(name: string): Promise<DocumentFolder>
  onCreated(folder: DocumentFolder): void
  onClose(): void
}

export function NewFolderDialog({ isOpen, create, onCreated, onClose }: Props) {
  const t = useText()
  const [name, setName, taken] = useSessionDraft('new-folder')
  return (
    <NameDialog
      isOpen={isOpen}
      title={t('docSidebar.newFolderTitle')}
      label={t('docSidebar.newFolderName')}
      placeholder={t('docSidebar.newFolderNamePlaceholder')}
      maxLength={120}
      failure="documents.createFolderError"
      name={name}
      onName={setName}
      create={async () => {
        // The order matters: if create rejects, taken is not reached and the draft is not reported
        // as used. create gets the trimmed name, taken the name as typed, so " Plans " is created
        // as "Plans".
        const folder = await create(name.trim())
        taken(name)
        return folder
      }}
      onCreated={onCreated}
      onClose={onClose}
    />
  )
}
