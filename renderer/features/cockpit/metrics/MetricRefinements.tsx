import type { CustomField } from '../../../api/project-settings.ts'
import type { MetricScope, MetricSpec } from '../../../api/cockpit-figures.ts'
import { useText } from '../../../core/i18n.ts'
import { NumberField } from '../../../ui/fields/NumberField.tsx'
import { Input } from '../../../ui/Input.tsx'
import { FilterChip } from '../../../ui/layout/FilterChip.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { ChipGroup } from '../kit/ChoiceGroup.tsx'
import { withChange, type Change } from '../logic/with-change.ts'
import { withScope } from './metric-edits.ts'
import {
  defaultMetricGroupBy,
  effectiveMetricViz,
  isGroupedMetricViz,
  metricGroupKeysFor,
  metricStatusesFor,
} from './metric-spec.ts'
import { figureStatusName, metricGroupByLabel, metricScopeLabel } from './names.ts'

const METRIC_TARGET_PRESETS = [5, 10, 25, 50]
const LEVELS = ['workspace', 'project', 'org'] as const

interface Props {
  spec: MetricSpec
  onChange(spec: MetricSpec): void
  level: MetricScope['level']
  isLocked: boolean
  /** Undefined until they are known. */
  projects: readonly { id: string; name: string }[] | undefined
  customFields: readonly Pick<CustomField, 'id' | 'name'>[]
}

/** The finer points of a figure: its name, what it leaves out, and how it is divided. */
export function MetricRefinements({ spec, onChange, level, isLocked, projects = [], customFields }: Props) {
  const t = useText()
  const viz = effectiveMetricViz(spec)
  const isGrouped = isGroupedMetricViz(viz)
  const projectId = spec.scope?.projectId
  const groupBy = spec.groupBy ?? defaultMetricGroupBy(spec.source)
  const patch = (change: Change<MetricSpec>) => onChange(withChange(spec, change))
  return (
    <>
      <Input
        label={t('cockpit.metricBuilder.label')}
        value={spec.label ?? ''}
        maxLength={120}
        placeholder={t('cockpit.metricBuilder.labelPlaceholder')}
        onChange={({ target }) => patch({ label: target.value })}
      />
      {!isGrouped && (
        <ChipGroup label={t('cockpit.metricBuilder.measure')}>
          <FilterChip isOn={spec.measure !== 'percent'} onChange={() => patch({ measure: 'count' })}>
            {t('cockpit.metricBuilder.measureCount')}
          </FilterChip>
          <FilterChip
            isOn={spec.measure === 'percent'}
            onChange={() => patch({ measure: 'percent', groupBy: undefined, customFieldId: undefined, viz })}
          >
            {t('cockpit.metricBuilder.measurePercent')}
          </FilterChip>
        </ChipGroup>
      )}
      <ChipGroup label={t('cockpit.metricBuilder.scope')}>
        {LEVELS.map((one) => (
          <FilterChip
            key={one}
            isOn={level === one}
            disabled={isLocked || (one === 'project' && spec.source !== 'cards')}
            onChange={() => onChange(withScope(spec, one, projects[0]?.id))}
          >
            {t(metricScopeLabel(one))}
          </FilterChip>
        ))}
      </ChipGroup>
      {!isLocked && level === 'project' && (
        <SelectField
          label={t('cockpit.metricBuilder.scopeProject')}
          value={projectId || undefined}
          placeholder={t(
            projects.length && projectId ? 'cockpit.metricBuilder.projectGone' : 'cockpit.metricBuilder.selectProject',
          )}
          options={projects.map(({ id, name }) => ({ value: id, label: name }))}
          onChange={(id) => patch({ scope: { level: 'project', projectId: id } })}
        />
      )}
      <ChipGroup label={t('cockpit.metricBuilder.statusFilter')}>
        <FilterChip isOn={!spec.filter?.status} onChange={() => patch({ filter: undefined })}>
          {t('cockpit.metricBuilder.allStatuses')}
        </FilterChip>
        {metricStatusesFor(spec.source).map((status) => (
          <FilterChip key={status} isOn={spec.filter?.status === status} onChange={() => patch({ filter: { status } })}>
            {figureStatusName(status)}
          </FilterChip>
        ))}
      </ChipGroup>
      {isGrouped && (
        <ChipGroup label={t('cockpit.metricBuilder.groupBy')}>
          {metricGroupKeysFor(spec.source).map((key) => (
            <FilterChip key={key} isOn={groupBy === key} onChange={() => patch({ groupBy: key })}>
              {t(metricGroupByLabel(key))}
            </FilterChip>
          ))}
          {spec.source === 'cards' && customFields[0] && (
            <FilterChip
              isOn={groupBy === 'customField'}
              onChange={() =>
                patch({ groupBy: 'customField', customFieldId: spec.customFieldId ?? customFields[0]!.id })
              }
            >
              {t(metricGroupByLabel('customField'))}
            </FilterChip>
          )}
        </ChipGroup>
      )}
      {isGrouped && groupBy === 'customField' && (
        <SelectField
          label={t(metricGroupByLabel('customField'))}
          value={spec.customFieldId}
          options={customFields.map(({ id, name }) => ({ value: id, label: name }))}
          onChange={(customFieldId) => patch({ customFieldId })}
        />
      )}
      {/* A share always has the whole as its goal. */}
      {viz === 'progress' && spec.measure !== 'percent' && (
        <div className="grid gap-2">
          <NumberField
            label={t('cockpit.metricBuilder.target')}
            value={spec.target ?? null}
            min={1}
            isWhole
            mayBeEmpty
            onChange={(target) => patch({ target: target ?? undefined })}
          />
          <div className="flex gap-1.5">
            {METRIC_TARGET_PRESETS.map((target) => (
              <FilterChip key={target} isOn={spec.target === target} onChange={() => patch({ target })}>
                {target}
              </FilterChip>
            ))}
          </div>
        </div>
      )}
    </>
  )
}
