/*
 * The form for a new custom field. What is typed lives in a draft kept under the project's id, so
 * two projects don't share one. On sending, the field is created first, the draft is marked as
 * taken next, and the form is closed through the submission's own callback. Leaving without
 * sending gives the draft up instead.
 */
import type { CustomField } from '../../../api/project-settings.ts'
import { useText } from '../../../core/i18n.ts'
import { Checkbox } from '../../../ui/Checkbox.tsx'
import { ListField } from '../../../ui/fields/ListField.tsx'
import { FormFoot } from '../../../ui/forms/FormFoot.tsx'
import { useFormDraft } from '../../../ui/forms/useFormDraft.ts'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { Input } from '../../../ui/Input.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import type { FieldDraft } from './fields.ts'
import { FIELD_TYPES } from './kinds.ts'

interface Props {
  projectId: string
  /**
   * Has to reject when the field wasn't created. If it resolved, the draft would be dropped as
   * though it had been sent.
   */
  create(draft: FieldDraft): Promise<void>
  onClose(): void
}

interface Form {
  name: string
  type: CustomField['type']
  required: boolean
  /**
   * Kept in the draft even while another type is selected, so switching from select to text and
   * back loses no choices.
   */
  options: string[]
}
const EMPTY: Form = { name: '', type: 'text', required: false, options: [] }

export function NewField({ projectId, create, onClose }: Props) {
  const t = useText()
  // The name of the draft contains the project's id, and EMPTY is what the form starts from.
  const { form, change, taken, giveUp } = useFormDraft(`new-field.${projectId}`, EMPTY)
  const { name, type, required, options } = form
  const { isBusy, error, submit } = useSubmission(true, 'api.customFields.createError', t('customFields.add'))
  // Tells the draft whether a submission is still running before the form goes, since that one may
  // yet need what was typed.
  const leave = () => {
    giveUp(isBusy)
    onClose()
  }
  const send = () =>
    submit(async () => {
      // Options go along for the select type alone, so choices left over from an earlier selection
      // don't reach a text field.
      await create({ name: name.trim(), type, required, ...(type === 'select' && { options }) })
      // Reached only if create resolved. After a refusal the draft keeps the text for another try.
      taken()
    }, onClose)
  return (
    <form
      aria-label={t('customFields.add')}
      className="grid gap-3 rounded-lg border border-line bg-floor p-4"
      onSubmit={(event) => {
        event.preventDefault()
        // The same test as canSubmit: a name of nothing but spaces sends nothing.
        if (name.trim()) void send()
      }}
    >
      <Input
        autoFocus
        label={t('customFields.fieldName')}
        value={name}
        onChange={({ target }) => change({ name: target.value })}
      />
      <SelectField
        label={t('customFields.type')}
        value={type}
        options={FIELD_TYPES.map((kind) => ({
          value: kind.type as CustomField['type'],
          label: t(`customFields.fieldType.${kind.type}`),
        }))}
        onChange={(next) => change({ type: next })}
      />
      {type === 'select' && (
        <ListField
          label={t('customFields.options')}
          placeholder={t('customFields.addOption')}
          values={options}
          onChange={(next) => change({ options: next })}
        />
      )}
      {/* oxlint-disable-next-line jsx-a11y/label-has-associated-control -- the check box is a button inside */}
      <label className="flex w-fit items-center gap-2">
        <Checkbox
          checked={required}
          onChange={(next) => change({ required: next })}
          ariaLabel={t('customFields.requiredField')}
        />
        {t('customFields.requiredField')}
      </label>
      <FormFoot
        error={error}
        isBusy={isBusy}
        canSubmit={name.trim() !== ''}
        submitLabel={t('common.create')}
        onLeave={leave}
      />
    </form>
  )
}
