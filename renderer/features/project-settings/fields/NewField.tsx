import { useState } from 'react'
import type { CustomField } from '../../../api/project-settings.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Checkbox } from '../../../ui/Checkbox.tsx'
import { ListField } from '../../../ui/fields/ListField.tsx'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { FieldDraft } from './fields.ts'
import { FIELD_TYPES } from './kinds.ts'

interface Props {
  projectId: string
  create(draft: FieldDraft): Promise<void>
  onClose(): void
}

export function NewField({ projectId, create, onClose }: Props) {
  const t = useText()
  const [name, setName] = useSessionDraft(`new-field.${projectId}`)
  const [type, setType] = useState<CustomField['type']>('text')
  const [isRequired, setRequired] = useState(false)
  const [options, setOptions] = useState<string[]>([])
  const [error, setError] = useState('')
  const [isBusy, setBusy] = useState(false)
  const leave = () => {
    setName('')
    onClose()
  }
  const send = async () => {
    setBusy(true)
    setError('')
    const draft = { name: name.trim(), type, required: isRequired, ...(type === 'select' && { options }) }
    await create(draft).then(leave, (failure: Error) => setError(failure.message))
    setBusy(false)
  }
  return (
    <form
      aria-label={t('customFields.add')}
      className="grid grid-cols-1 gap-3 rounded-lg border border-line bg-floor p-4"
      onSubmit={(event) => {
        event.preventDefault()
        if (name.trim() && !isBusy) void send()
      }}
    >
      <Input
        autoFocus
        label={t('customFields.fieldName')}
        value={name}
        onChange={({ target }) => setName(target.value)}
      />
      <SelectField
        label={t('customFields.type')}
        value={type}
        options={FIELD_TYPES.map((kind) => ({
          value: kind.type as CustomField['type'],
          label: t(`customFields.fieldType.${kind.type}`),
        }))}
        onChange={(next) => setType(next)}
      />
      {type === 'select' && (
        <ListField
          label={t('customFields.options')}
          placeholder={t('customFields.addOption')}
          values={options}
          onChange={setOptions}
        />
      )}
      <span className="flex items-center gap-2">
        <Checkbox checked={isRequired} onChange={setRequired} ariaLabel={t('customFields.requiredField')} />
        {t('customFields.requiredField')}
      </span>
      {error && (
        <Callout tone="error" role="alert">
          {error}
        </Callout>
      )}
      <div className="flex justify-end gap-2">
        <Button variant="ghost" onClick={leave}>
          {t('common.cancel')}
        </Button>
        <Button type="submit" disabled={!name.trim() || isBusy}>
          {isBusy && <Spinner />}
          {t('common.create')}
        </Button>
      </div>
    </form>
  )
}
