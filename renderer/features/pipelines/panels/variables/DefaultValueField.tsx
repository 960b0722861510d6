/*
 * Edits the default of an output variable as text, while the variable itself holds a typed value.
 * useAsTyped is given one function for each direction: one formats the value as text, the other
 * parses the text for the variable's type. A boolean also gets yes, no and none as segments, above
 * a template field that works on the same value.
 */
import type { OutputVariable } from '../../../../api/pipeline-steps.ts'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { Segments } from '../../../../ui/layout/Segments.tsx'
import { Reading, useCanEdit } from '../../fields/reading.tsx'
import { TemplateInputField, TemplateTextField } from '../../fields/TemplateField.tsx'
import { useAsTyped } from '../../fields/useAsTyped.ts'
import type { Steps } from '../../model/links.ts'
import { formatDefaultValue, parseDefaultValueText, pickerTypesForVariableType } from './default-values.ts'

/**
 * A type without an entry here falls back to the placeholder for text.
 */
const PLACEHOLDERS = {
  text: 'pipelines.variables.defaultTextPlaceholder',
  date: 'pipelines.variables.defaultTextPlaceholder',
  number: 'pipelines.variables.defaultNumberPlaceholder',
  boolean: 'pipelines.variables.defaultBooleanPlaceholder',
  json: 'pipelines.variables.defaultJsonPlaceholder',
} as const

interface Props {
  variable: OutputVariable
  steps: Steps
  /**
   * Undefined means that there is no default. That differs from false or an empty string, which
   * still count as one and keep the clear button on show.
   */
  onChange(defaultValue: unknown): void
}

/** What a variable holds when the agent returns nothing. */
export function DefaultValueField({ variable, steps, onChange }: Props) {
  const t = useText()
  const canEdit = useCanEdit()
  const { type, defaultValue } = variable
  const name = variable.name.trim()
  // Stands above the return for readers because hooks have to run in the same order on each
  // render, and because readers see its text too.
  const typed = useAsTyped(defaultValue, onChange, {
    write: (value) => formatDefaultValue({ type, defaultValue: value }),
    read: (text) => parseDefaultValueText(text, type),
  })
  const label = t('pipelines.variables.defaultValue')
  if (!canEdit) return <Reading label={label}>{typed.value}</Reading>
  // Both kinds of field share these. The variable's own path is passed as excluded, so that it is
  // not offered as its own default; without a name there is no path to exclude.
  const field = {
    label,
    steps,
    value: typed.value,
    onChange: typed.onType,
    embeddedPicker: true,
    placeholder: t(PLACEHOLDERS[type] ?? PLACEHOLDERS.text),
    allowedVariableTypes: pickerTypesForVariableType(type),
    excludedVariableValues: name ? [`variables.${name}`] : [],
  }
  // The text true or false picks its segment and an empty text picks none. Anything else, such as
  // a template, gives other, which has no segment, so none of the three is current.
  const answer = ['true', 'false'].find((known) => known === typed.value) ?? (typed.value ? 'other' : 'none')
  return (
    <div className="grid gap-1.5">
      <div className="flex min-h-4 items-center justify-between gap-2">
        <p aria-hidden className="text-xs leading-4 font-semibold text-muted">
          {label}
        </p>
        {defaultValue !== undefined && (
          <Button size="sm" variant="ghost" className="-my-1.5 -mr-2" onClick={() => onChange(undefined)}>
            {t('pipelines.variables.clearDefault')}
          </Button>
        )}
      </div>
      {type === 'boolean' && (
        <Segments<string>
          label={label}
          isWide
          size="sm"
          tabs={[
            { id: 'none', label: t('pipelines.variables.noDefault') },
            { id: 'true', label: t('common.yes') },
            { id: 'false', label: t('common.no') },
          ]}
          current={answer}
          onChange={(id) => onChange(id === 'none' ? undefined : id === 'true')}
        />
      )}
      {type === 'json' ? <TemplateTextField {...field} rows={2} /> : <TemplateInputField {...field} />}
    </div>
  )
}
