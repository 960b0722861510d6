/*
 * Shows one output variable as a row: a header with its number, token and type, then its name,
 * type choice, default and description. Edits go out as partial fields that the parent merges into
 * the variable, so one edit can change several fields together. The problems arrive already worked
 * out: clashes with the start config appear at the name field, invalid and duplicate names in a
 * callout at the end, and hasProblem decides the warning colours.
 */
import { Trash2 } from 'lucide-react'
import type { OutputVariable } from '../../../../api/pipeline-steps.ts'
import { useText } from '../../../../core/i18n.ts'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { Input } from '../../../../ui/Input.tsx'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { FilterChip } from '../../../../ui/layout/FilterChip.tsx'
import { Textarea } from '../../../../ui/Textarea.tsx'
import { Reading, useCanEdit } from '../../fields/reading.tsx'
import { variableTypeLabel, VariableTypeChip } from '../../fields/VariableTypeChip.tsx'
import type { Steps } from '../../model/links.ts'
import type { VariableType } from '../../variables/catalog.ts'
import { toTemplateToken } from '../../model/tokens.ts'
import { CopyMark } from './CopyMark.tsx'
import { coerceDefaultValue } from './default-values.ts'
import { DefaultValueField } from './DefaultValueField.tsx'
import { hasProblem, type VariableProblems } from './output-variables.ts'
import type { TokenCopy } from './useTokenCopy.ts'

/**
 * Also the order in which the chips stand.
 */
const TYPES: readonly VariableType[] = ['text', 'number', 'boolean', 'date', 'json']

interface Props {
  variable: OutputVariable
  /**
   * Counted from zero, shown one higher and with two digits: 0 reads 01 and 11 reads 12.
   */
  place: number
  /** Somebody has just added it. */
  isNew: boolean
  problems: VariableProblems
  steps: Steps
  /**
   * Outcomes are looked up by path, so a token copied elsewhere through the same object shows its
   * mark here too.
   */
  copy: TokenCopy
  /**
   * Takes only the fields that change; those left out keep their values.
   */
  onChange(fields: Partial<OutputVariable>): void
  onRemove(): void
}

/**
 * The type and the converted default go out in one call. The parent builds each update from the
 * list of the current render, so with two calls in a row the second would undo the first, and a
 * default could be left that does not fit its type.
 */
function TypeChips({ variable, onChange }: Pick<Props, 'variable' | 'onChange'>) {
  const t = useText()
  const label = t('pipelines.variables.type')
  return (
    <div role="group" aria-label={label} className="grid gap-1.5">
      <p className="text-xs leading-4 font-semibold text-muted">{label}</p>
      <div className="flex flex-wrap gap-1">
        {TYPES.map((type) => (
          <FilterChip
            key={type}
            isOn={variable.type === type}
            onChange={() => onChange({ type, defaultValue: coerceDefaultValue(variable.defaultValue, type) })}
          >
            {t(variableTypeLabel(type))}
          </FilterChip>
        ))}
      </div>
    </div>
  )
}

/** A variable that the agent returns. */
export function OutputVariableRow({ variable, place, isNew, problems, steps, copy, onChange, onRemove }: Props) {
  const t = useText()
  // Readers get no name field, type chips or delete button, but they can still copy the token.
  const canEdit = useCanEdit()
  // Trimmed for the token only: the field keeps what was typed, so a variable called " note "
  // still reads as variables.note.
  const name = variable.name.trim()
  // Without a name this is just the prefix, which is neither shown nor copied, because the header
  // checks the name first.
  const path = `variables.${name}`
  // When a name is both invalid and duplicate, only the invalid message is shown.
  const { isInvalid, isDuplicate, isReadonly, otherType } = problems
  // A clash with a readonly input comes before one of types, so the field has one error at most.
  // With neither, this is undefined and the field gets no error.
  const collision = isReadonly
    ? t('pipelines.variables.startReadonlyCollision')
    : otherType && t('pipelines.variables.startTypeMismatch', { type: t(variableTypeLabel(otherType)) })
  const outcome = copy.outcomeOf(path)
  return (
    <li
      className={`grid gap-3 rounded-lg border p-3 ${hasProblem(problems) ? 'border-warning/40 bg-warning/5' : 'border-line bg-elevated'}`}
    >
      <div className="-mt-1 flex items-center gap-2">
        <span className="text-2xs text-faint tabular-nums">{String(place + 1).padStart(2, '0')}</span>
        <span className={`min-w-0 flex-1 truncate ${name ? 'font-mono text-xs' : 'text-muted'}`}>
          {name ? toTemplateToken(path) : t('pipelines.variables.token')}
        </span>
        <VariableTypeChip type={variable.type} />
        {name && (
          <IconButton
            size="sm"
            icon={<CopyMark outcome={outcome} />}
            label={t(outcome === 'failed' ? 'common.copyFailed' : 'pipelines.variables.copyToken')}
            onClick={() => void copy.copyVariableToken(path)}
          />
        )}
        {canEdit && <IconButton size="sm" icon={<Trash2 />} label={t('common.delete')} onClick={onRemove} />}
      </div>
      {canEdit && (
        <>
          <Input
            label={t('pipelines.variables.name')}
            placeholder="auditNote"
            // oxlint-disable-next-line jsx-a11y/no-autofocus -- it stands far below the button that adds it
            autoFocus={isNew}
            // Typed at once, its name takes the place of the one it was given.
            onFocus={({ target }) => isNew && target.select()}
            spellCheck={false}
            autoComplete="off"
            value={variable.name}
            onChange={({ target }) => onChange({ name: target.value })}
            {...(collision && { error: collision })}
          />
          <TypeChips variable={variable} onChange={onChange} />
        </>
      )}
      <DefaultValueField variable={variable} steps={steps} onChange={(defaultValue) => onChange({ defaultValue })} />
      {canEdit ? (
        <Textarea
          id={`variable-${variable.id}-description`}
          label={t('pipelines.variables.description')}
          placeholder={t('pipelines.variables.descriptionPlaceholder')}
          rows={2}
          className="min-h-0!"
          value={variable.description}
          onChange={({ target }) => onChange({ description: target.value })}
        />
      ) : (
        <Reading label={t('pipelines.variables.description')}>{variable.description}</Reading>
      )}
      {(isInvalid || isDuplicate) && (
        <Callout tone="warning">
          {t(isInvalid ? 'pipelines.variables.invalidName' : 'pipelines.variables.duplicateName')}
        </Callout>
      )}
    </li>
  )
}
