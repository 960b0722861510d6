/*
 * Edits a condition in one of two views: a simple one that picks a ready preset, and an expert one
 * that sets source, path, operator and value separately. Both write to the same step, so the
 * summary at the bottom holds for either. Which view is open is local state and never stored; it
 * starts from whether the step matches a preset. In the expert view the chosen source decides
 * which paths, operators and kind of value are offered.
 */
import { useState } from 'react'
import type { ConditionStep } from '../../../../api/pipeline-steps.ts'
import { useText } from '../../../../core/i18n.ts'
import type { SelectOption } from '../../../../ui/select/options.ts'
import {
  catalogFieldFor,
  CONDITION_FIELD_CATALOG,
  CONDITION_PRESETS,
  conditionPathOf,
  conditionPresetFor,
  summarizeConditionStep,
} from '../../catalogue/conditions.ts'
import { ChoiceCards } from '../../fields/ChoiceCards.tsx'
import { ChoiceField } from '../../fields/ChoiceField.tsx'
import { useCanEdit } from '../../fields/reading.tsx'
import { buildVariableCatalog, NATIVE_VARIABLES, type VariableCatalogEntry } from '../../variables/catalog.ts'
import { operatorsFor, withField, withSource, type Source } from './condition-edits.ts'
import { ConditionValue } from './ConditionValue.tsx'
import type { SettingsProps } from './props.ts'

type Props = SettingsProps<ConditionStep>

/**
 * `satisfies` makes the compiler demand a text for each `Source` while the literal keys stay
 * typed. Each text also needs a partner ending in `Description`.
 */
const SOURCES = {
  variable: 'pipelines.conditions.sourceVariable',
  native: 'pipelines.conditions.sourceNative',
  previous: 'pipelines.conditions.sourcePrevious',
  legacy: 'pipelines.conditions.sourceLegacy',
} as const satisfies Record<Source, string>

/** The field of the list while none of it is chosen. */
const NO_FIELD = '__legacy__'

/**
 * Passes on just the three properties an option takes and leaves the rest of the entry, such as
 * its group, behind.
 */
const toOption = ({ value, label, description }: VariableCatalogEntry): SelectOption => ({ value, label, description })

/** What the condition looks at. */
function PathField({ step, update, source, variables }: Props & { source: Source; variables: VariableCatalogEntry[] }) {
  const t = useText()
  if (source === 'variable') {
    const path = conditionPathOf(step)
    // A question's answer, and what agents make of it, have one name.
    const options = variables.map(({ value, label, description, group }) => {
      const kind = t(group === 'inputs' ? 'pipelines.variables.startInputs' : 'pipelines.variables.customVariables')
      // Where the description merely repeats the label, the kind stands alone; otherwise both are
      // joined with a dot between them.
      return { value, label, description: description === label ? kind : `${kind} · ${description}` }
    })
    // A path that is not among the known variables gets an option of its own, so the field can
    // still show what is stored. It counts for the search too: eight variables and one such path
    // make nine, and the list becomes searchable.
    if (path && !variables.some(({ value }) => value === path))
      options.push({ value: path, label: path, description: t('pipelines.conditions.manualVariable') })
    // The path is written to both `conditionVariable` and `field`, and `conditionPath` is cleared
    // so that no path of a native condition remains beside it.
    return (
      <ChoiceField
        label={t('pipelines.conditions.variable')}
        placeholder={t('pipelines.conditions.variablePlaceholder')}
        searchable={options.length > 8}
        value={path}
        options={options}
        onChange={(chosen) =>
          update({ conditionSource: source, conditionVariable: chosen, field: chosen, conditionPath: undefined })
        }
      />
    )
  }
  // The reverse of the variable case: `conditionPath` is set and `conditionVariable` cleared. `||`
  // also skips empty strings, so `card.title` shows when neither path nor field holds anything. It
  // is a default for display until something is chosen.
  if (source === 'native')
    return (
      <ChoiceField
        label={t('pipelines.conditions.nativeValue')}
        value={step.conditionPath || step.field || 'card.title'}
        options={NATIVE_VARIABLES.map(toOption)}
        onChange={(chosen) =>
          update({ conditionSource: source, conditionPath: chosen, field: chosen, conditionVariable: undefined })
        }
      />
    )
  // The sources `previous` and `legacy` both end up here and choose from the same catalogue.
  const field = catalogFieldFor(step.field)
  const options: SelectOption[] = CONDITION_FIELD_CATALOG.map(({ id, name }) => ({
    value: id,
    label: t(`pipelines.conditions.fields.${name}`),
    description: t(`pipelines.conditions.fields.${name}Description`),
  }))
  // A stored field outside the catalogue needs an entry the list can show as chosen. The entry is
  // gone once a catalogue field is picked.
  if (!field)
    options.push({
      value: NO_FIELD,
      label: t('pipelines.conditions.legacyField'),
      description: t('pipelines.conditions.legacyFieldDescription'),
    })
  return (
    <ChoiceField
      label={t('pipelines.conditions.expertField')}
      value={field?.id ?? NO_FIELD}
      options={options}
      onChange={(chosen) => {
        const next = CONDITION_FIELD_CATALOG.find(({ id }) => id === chosen)
        // Picking the `NO_FIELD` entry finds nothing in the catalogue, so the step stays as it is.
        if (next) update(withField(step, source, next))
      }}
    />
  )
}

/**
 * Looks up the catalogue field and the variable once and shares them, so that path, operators and
 * value are all based on the same reading of the step.
 */
function ExpertFields(props: Props) {
  const { step, host, update } = props
  const t = useText()
  const { conditionSource: source = 'legacy', operator = 'eq' } = step
  // Native variables are left out because `PathField` lists them from `NATIVE_VARIABLES` under
  // their own source. The first of the remaining ones is offered to `withSource` when the source
  // changes; with none it receives undefined.
  const variables = buildVariableCatalog(host.steps, host.startConfig).filter(({ group }) => group !== 'native')
  const field = catalogFieldFor(step.field)
  // Undefined when the step names no variable or one that is not in the catalogue; `operatorsFor`
  // is called with it all the same.
  const variable = variables.find(({ value }) => value === conditionPathOf(step))
  return (
    <>
      <ChoiceField
        label={t('pipelines.conditions.source')}
        value={source}
        options={(Object.keys(SOURCES) as Source[]).map((value) => ({
          value,
          label: t(SOURCES[value]),
          description: t(`${SOURCES[value]}Description`),
        }))}
        onChange={(chosen) => update(withSource(step, chosen, variables[0]?.value))}
      />
      <PathField {...props} source={source} variables={variables} />
      <ChoiceField
        label={t('pipelines.stepLabels.operator')}
        value={operator}
        options={operatorsFor(source, field, variable).map((value) => ({
          value,
          label: t(`pipelines.operators.${value}`),
        }))}
        onChange={(chosen) => update({ operator: chosen })}
      />
      <ConditionValue
        step={step}
        steps={host.steps}
        source={source}
        field={field}
        onChange={(value) => update({ value })}
      />
    </>
  )
}

/**
 * A step that matches no preset has an undefined value here, and the placeholder is shown.
 */
function PresetField({ step, update }: Props) {
  const t = useText()
  return (
    <ChoiceField
      label={t('pipelines.conditions.selectCondition')}
      placeholder={t('pipelines.conditions.selectCondition')}
      value={conditionPresetFor(step)?.id}
      options={CONDITION_PRESETS.map(({ id, label, description }) => ({
        value: id,
        label: t(label),
        description: t(description),
      }))}
      onChange={(chosen) => {
        // The `!` holds because the options are made from this same list, so the id is found.
        const { field, operator, value } = CONDITION_PRESETS.find(({ id }) => id === chosen)!
        // A preset is stored as a `legacy` condition. Variable and path are cleared explicitly, or
        // those of an earlier expert condition would stay on the step.
        const legacy = { conditionSource: 'legacy', conditionVariable: undefined, conditionPath: undefined } as const
        update({ ...legacy, field, operator, value })
      }}
    />
  )
}

export function ConditionStepSettings(props: Props) {
  const { step, index } = props
  const t = useText()
  const preset = conditionPresetFor(step)?.id
  // Names the condition on show by step index and preset, for instance `2 undefined` for step 2
  // without a preset. A change in either part counts as another condition.
  const place = `${index} ${preset}`
  const fitting = preset ? 'simple' : 'expert'
  // What the person chose holds until the condition is another one.
  const [chosen, setChosen] = useState({ place, mode: fitting })
  // State is set during rendering, so React renders again before the old view reaches the screen.
  // Storing the new `place` in the same call ends the repetition after one round. An expert edit
  // that makes step 2 match a preset changes its `place` and so opens the simple view.
  if (chosen.place !== place) setChosen({ place, mode: fitting })
  const { mode } = chosen
  // Switching cards changes the view and leaves the step alone. Those who may not edit get no
  // cards and see the view that fits the condition.
  return (
    <>
      {useCanEdit() && (
        <ChoiceCards
          label={t('pipelines.conditions.mode')}
          columns={2}
          value={mode}
          cards={[
            {
              value: 'simple',
              label: t('pipelines.conditions.modeSimple'),
              description: t('pipelines.conditions.modeSimpleDescription'),
              hue: 'violet',
            },
            {
              value: 'expert',
              label: t('pipelines.conditions.modeExpert'),
              description: t('pipelines.conditions.modeExpertDescription'),
              hue: 'violet',
            },
          ]}
          onChange={(next) => setChosen({ place, mode: next })}
        />
      )}
      {mode === 'simple' ? <PresetField {...props} /> : <ExpertFields {...props} />}
      <div className="rounded-lg border border-line bg-elevated px-3 py-2.5">
        <p className="text-2xs leading-4 text-muted">{t('pipelines.conditions.summaryLabel')}</p>
        <p className="font-medium wrap-anywhere">{summarizeConditionStep(step, t)}</p>
      </div>
    </>
  )
}
