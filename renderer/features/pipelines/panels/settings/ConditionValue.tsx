/*
 * Picks the input for the value a condition compares with, or a note when there is none to enter.
 * The checks run from the special to the general, and their order matters: unknown fields and
 * operators without a value are settled before any input is considered. Whatever input is drawn,
 * the value is handed on as a string.
 */
import type { ConditionStep } from '../../../../api/pipeline-steps.ts'
import { useText } from '../../../../core/i18n.ts'
import { NumberField } from '../../../../ui/fields/NumberField.tsx'
import { Input } from '../../../../ui/Input.tsx'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { operatorTakesValue, type CatalogField } from '../../catalogue/conditions.ts'
import { ChoiceField } from '../../fields/ChoiceField.tsx'
import { Reading, useCanEdit } from '../../fields/reading.tsx'
import { TemplateInputField } from '../../fields/TemplateField.tsx'
import type { Steps } from '../../model/links.ts'
import type { Source } from './condition-edits.ts'

interface Props {
  step: ConditionStep
  steps: Steps
  source: Source
  /**
   * Undefined when the step's field is not in the catalogue.
   */
  field: CatalogField | undefined
  onChange(value: string): void
}

/** What the condition compares with. */
export function ConditionValue({ step, steps, source, field, onChange }: Props) {
  const t = useText()
  const canEdit = useCanEdit()
  const { operator, value = '' } = step
  const label = t('pipelines.stepLabels.value')
  // Applies to `legacy` alone; `previous` with an unknown field goes on to the checks below.
  if (source === 'legacy' && !field)
    return (
      <Callout tone="warning">
        <p className="font-medium">{t('pipelines.conditions.legacyFieldTitle')}</p>
        <p className="text-muted">{t('pipelines.conditions.legacyFieldBody')}</p>
      </Callout>
    )
  if (!operatorTakesValue(operator))
    return (
      <p className="rounded-lg border border-line bg-elevated px-3 py-2.5 text-muted">
        {t('pipelines.conditions.noExpectedValue')}
      </p>
    )
  // Values compared with variables may contain templates, so these two sources get the template
  // input whatever the field's type.
  if (source === 'variable' || source === 'native')
    return (
      <TemplateInputField
        label={label}
        placeholder={t('pipelines.conditions.expectedValuePlaceholder')}
        steps={steps}
        value={value}
        onChange={onChange}
      />
    )
  // Without a field, or with one that has no fixed values, the list is empty and the choice is
  // skipped.
  const values = Object.entries(field?.values ?? {})
  if (values.length)
    return (
      <ChoiceField
        label={label}
        value={value}
        options={values.map(([id, key]) => ({ value: id, label: t(key) }))}
        onChange={onChange}
      />
    )
  // The inputs below are not told about reading, so it is settled before them. The numeric one is
  // used if the text converts to a finite number: `12` does, `abc` goes to the text input. An
  // empty text converts to 0 and passes too, but is shown as null, that is, as an empty field.
  if (!canEdit) return <Reading label={label}>{value}</Reading>
  // An older workflow may compare with something else than a number.
  if (field?.type === 'number' && Number.isFinite(Number(value)))
    return (
      <NumberField
        label={label}
        placeholder={t('pipelines.conditions.values.stepsExecutedPlaceholder')}
        mayBeEmpty
        value={value.trim() ? Number(value) : null}
        onChange={(next) => onChange(next === null ? '' : String(next))}
      />
    )
  return <Input label={label} value={value} onChange={({ target }) => onChange(target.value)} />
}
