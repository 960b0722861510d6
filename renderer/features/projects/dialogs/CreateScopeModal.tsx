import type { Scope } from '../../../api/scopes.ts'
import { useText } from '../../../core/i18n.ts'
import { ScopeIcon } from '../../../shell/views/icons.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { FormDialog } from '../../../ui/forms/FormDialog.tsx'
import { useFormDraft } from '../../../ui/forms/useFormDraft.ts'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { TypeChoice } from './TypeChoice.tsx'

type ScopeType = Scope['type']

interface Form {
  name: string
  description: string
  type: ScopeType
}
const EMPTY: Form = { name: '', description: '', type: 'kanban' }

interface Props {
  /** Names the form in the whole program: what is typed waits under it. */
  draftName: string
  isOpen: boolean
  onClose(): void
  onCreate(scope: Partial<Scope>): Promise<unknown>
}

export function CreateScopeModal({ draftName, isOpen, onClose, onCreate }: Props) {
  const t = useText()
  const { form, change, taken } = useFormDraft(draftName, EMPTY)
  const { name, description, type } = form
  const { isBusy, error, submit } = useSubmission(isOpen, 'common.error', t('scope.createTitle'), { announces: true })
  const create = () =>
    submit(
      async () => {
        await onCreate({ name: name.trim(), ...(description.trim() && { description: description.trim() }), type })
        taken()
      },
      () => {},
    )
  return (
    <FormDialog
      isOpen={isOpen}
      title={t('scope.createTitle')}
      submitLabel={t('common.create')}
      busyLabel={t('common.creating')}
      isBusy={isBusy}
      canSubmit={name.trim() !== ''}
      error={error}
      onSubmit={() => void create()}
      onClose={onClose}
    >
      <Input
        autoFocus
        required
        label={t('common.name')}
        placeholder={t('scope.namePlaceholder')}
        value={name}
        onChange={(event) => change({ name: event.target.value })}
      />
      <Textarea
        id="scope-description"
        label={t('scope.descriptionOptional')}
        placeholder={t('scope.descriptionPlaceholder')}
        value={description}
        onChange={(event) => change({ description: event.target.value })}
      />
      <TypeChoice
        label={t('scope.defaultView')}
        options={(['kanban', 'list'] as const).map((kind) => ({
          type: kind,
          label: t(kind === 'kanban' ? 'scope.typeBoard' : 'scope.typeList'),
          icon: <ScopeIcon type={kind} aria-hidden />,
        }))}
        chosen={type === 'list' ? 'list' : 'kanban'}
        onChoose={(option) => change({ type: option.type })}
      />
    </FormDialog>
  )
}
