/*
 * Asks for a name and duplicates the open project under it, then announces the success and goes to
 * the copy. The name is kept in a draft per project, and useSubmission supplies the busy and error
 * state. Until something is written, the name is made from that of the project.
 */
import { useNavigate } from 'react-router'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useText } from '../../../core/i18n.ts'
import { duplicateProjectOnce } from '../../../shell/projects/project-once.ts'
import { Input } from '../../../ui/Input.tsx'
import { useProjectData } from '../page-context.ts'
import { FormDialog } from '../../../ui/forms/FormDialog.tsx'
import { useFormDraft } from '../../../ui/forms/useFormDraft.ts'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'

interface Props {
  isOpen: boolean
  onClose(): void
}

/** Makes a project with the same columns and none of the cards. */
export function DuplicateDialog({ isOpen, onClose }: Props) {
  const t = useText()
  const navigate = useNavigate()
  const { addNotification } = useNotifications()
  const { orgSlug, wsSlug, project } = useProjectData()
  // The project's id is part of the draft's name, so a name begun for one project doesn't turn up
  // for another.
  const { form, change, taken, giveUp } = useFormDraft<{ written: string | null }>(`duplicate.${project.id}`, {
    written: null,
  })
  const { isBusy, error, submit } = useSubmission(isOpen, 'project.duplicateError', t('projectModals.duplicateTitle'))
  // An emptied field is '' and not null, so the proposed name doesn't come back while somebody
  // clears it.
  const name = form.written ?? t('project.duplicateName', { name: project.name })
  const duplicate = () =>
    submit(
      async () => {
        // A failure here skips taken and reaches submit. The copy is returned because the next
        // callback needs its id for the address.
        const copy = await duplicateProjectOnce(orgSlug, wsSlug, project.id, name.trim())
        taken()
        return copy
      },
      ({ id }) => {
        addNotification({ type: 'success', message: t('project.duplicateSuccess') })
        void navigate(`/o/${orgSlug}/w/${wsSlug}/projects/${id}`)
      },
    )
  return (
    <FormDialog
      isOpen={isOpen}
      title={t('projectModals.duplicateTitle')}
      submitLabel={t('projectModals.duplicate')}
      busyLabel={t('projectModals.creating')}
      isBusy={isBusy}
      canSubmit={name.trim() !== ''}
      error={error}
      onSubmit={() => void duplicate()}
      onClose={() => {
        // The draft hears whether a duplication is still running before the owner is told to
        // close.
        giveUp(isBusy)
        onClose()
      }}
    >
      <p className="text-muted">{t('projectModals.duplicateDescription')}</p>
      <Input
        autoFocus
        required
        label={t('projectModals.newProjectName')}
        placeholder={t('projectModals.duplicatePlaceholder')}
        value={name}
        onChange={(event) => change({ written: event.target.value })}
      />
    </FormDialog>
  )
}
