/*
 * Draws the form for a card made up for a test. It holds no state: the values come in through
 * fields, and each edit goes out through onChange as a change of one field, which the parent has
 * to merge into the rest.
 */
import { useText } from '../../../../core/i18n.ts'
import { Input } from '../../../../ui/Input.tsx'
import { SelectField } from '../../../../ui/select/SelectField.tsx'
import { Textarea } from '../../../../ui/Textarea.tsx'

/**
 * The keys are the values handed on, and the entries are the text keys of their labels.
 * CustomFields takes its types from the keys and the select lists them in this order, so a new
 * entry here widens both at once.
 */
const STATUSES = {
  todo: 'pipelines.testRun.preset.statusTodo',
  in_progress: 'pipelines.testRun.preset.statusInProgress',
  done: 'pipelines.testRun.preset.statusDone',
} as const
const PRIORITIES = {
  low: 'pipelines.testRun.preset.priorityLow',
  medium: 'pipelines.testRun.preset.priorityMedium',
  high: 'pipelines.testRun.preset.priorityHigh',
  critical: 'pipelines.testRun.preset.priorityCritical',
} as const

export interface CustomFields {
  title: string
  description: string
  status: keyof typeof STATUSES
  priority: keyof typeof PRIORITIES
}

/**
 * A change names just the field that was edited. An emptied title arrives as { title: '' }, so the
 * parent must tell an empty string from a field that is absent.
 */
interface Props {
  fields: CustomFields
  onChange(change: Partial<CustomFields>): void
}

/** A card that only the test knows. */
export function CustomCard({ fields, onChange }: Props) {
  const t = useText()
  return (
    <div className="grid gap-3">
      <Input
        required
        label={t('pipelines.testRun.customTitle')}
        placeholder={t('pipelines.testRun.customTitlePlaceholder')}
        value={fields.title}
        onChange={({ target }) => onChange({ title: target.value })}
      />
      <Textarea
        rows={3}
        label={t('pipelines.testRun.customDescription')}
        placeholder={t('pipelines.testRun.customDescriptionPlaceholder')}
        value={fields.description}
        onChange={({ target }) => onChange({ description: target.value })}
      />
      <div className="grid grid-cols-2 gap-3">
        <SelectField
          label={t('pipelines.testRun.customStatus')}
          value={fields.status}
          options={(Object.keys(STATUSES) as CustomFields['status'][]).map((value) => ({
            value,
            label: t(STATUSES[value]),
          }))}
          onChange={(status) => onChange({ status })}
        />
        <SelectField
          label={t('pipelines.testRun.customPriority')}
          value={fields.priority}
          options={(Object.keys(PRIORITIES) as CustomFields['priority'][]).map((value) => ({
            value,
            label: t(PRIORITIES[value]),
          }))}
          onChange={(priority) => onChange({ priority })}
        />
      </div>
    </div>
  )
}
