/*
 * Collects the name, optional description and type of a new scope and passes them to onCreate
 * through useSubmission, which supplies the busy and error state for the form. The fields live in
 * this component's own state, so closing the dialog doesn't empty them while it stays mounted. The
 * second callback given to submit does that. A name of spaces alone can't be submitted.
 */
import { useState } from 'react'
import type { Scope } from '../../../api/scopes.ts'
import { useText } from '../../../core/i18n.ts'
import { ScopeIcon } from '../../../shell/views/icons.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { FormDialog } from '../../../ui/forms/FormDialog.tsx'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { TypeChoice } from './TypeChoice.tsx'

type ScopeType = Scope['type']

interface Props {
  isOpen: boolean
  onClose(): void
  onCreate(scope: Partial<Scope>): Promise<unknown>
}

export function CreateScopeDialog({ isOpen, onClose, onCreate }: Props) {
  const t = useText()
  const [name, setName] = useState('')
  const [description, setDescription] = useState('')
  // The state takes whatever type a Scope may have, while the form offers two; a value other than
  // list is shown as kanban.
  const [type, setType] = useState<ScopeType>('kanban')
  const { isBusy, error, submit } = useSubmission(isOpen, 'common.error', t('scope.createTitle'), { announces: true })
  // Texts are trimmed here, not while typing. The name " Plan " with a blank description sends {
  // name: 'Plan', type: 'kanban' }: spreading an empty string adds no description key.
  const create = () =>
    submit(
      () => onCreate({ name: name.trim(), ...(description.trim() && { description: description.trim() }), type }),
      () => {
        // All three go back together, or the next scope would start with a value of the last one.
        setName('')
        setDescription('')
        setType('kanban')
      },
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
        onChange={(event) => setName(event.target.value)}
      />
      <Textarea
        id="scope-description"
        label={t('scope.descriptionOptional')}
        placeholder={t('scope.descriptionPlaceholder')}
        value={description}
        onChange={(event) => setDescription(event.target.value)}
      />
      <TypeChoice
        label={t('scope.defaultView')}
        options={(['kanban', 'list'] as const).map((kind) => ({
          type: kind,
          label: t(kind === 'kanban' ? 'scope.typeBoard' : 'scope.typeList'),
          icon: <ScopeIcon type={kind} aria-hidden />,
        }))}
        chosen={type === 'list' ? 'list' : 'kanban'}
        onChoose={(option) => setType(option.type)}
      />
    </FormDialog>
  )
}
