/*
 * Asks for the name, description and type of a new scope, keeping them in a draft under draftName
 * instead of in component state. Each field hands change just its own part of the form. NameDialog
 * receives the name and the create step, while the description and type are passed as its
 * children.
 */
import type { Scope } from '../../../api/scopes.ts'
import { useText } from '../../../core/i18n.ts'
import { ScopeIcon } from '../../../shell/views/icons.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { useFormDraft } from '../../../ui/forms/useFormDraft.ts'
import { NameDialog } from '../../../ui/forms/NameDialog.tsx'
import { TypeChoice } from './TypeChoice.tsx'

type ScopeType = Scope['type']

interface Form {
  name: string
  description: string
  type: ScopeType
}
/**
 * Kept outside the component, so each render hands useFormDraft the same object.
 */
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
  return (
    <NameDialog
      isOpen={isOpen}
      title={t('scope.createTitle')}
      name={name}
      placeholder={t('scope.namePlaceholder')}
      announces
      onName={(typed) => change({ name: typed })}
      create={async () => {
        // The draft is given up after onCreate has succeeded. If it rejects, taken is not reached
        // and the error goes on to NameDialog. A blank description is left out of the scope
        // instead of being sent as an empty string.
        await onCreate({ name: name.trim(), ...(description.trim() && { description: description.trim() }), type })
        taken()
      }}
      onClose={onClose}
    >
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
    </NameDialog>
  )
}
