import { useQuery } from '@tanstack/react-query'
import {
  METRIC_SOURCES,
  METRIC_VIZ,
  type GroupKey,
  type MetricSource,
  type MetricSpec,
  type MetricViz,
} from '../../../api/cockpit-figures.ts'
import { listProjectCustomFields } from '../../../api/project-settings.ts'
import { listWorkspaceProjects } from '../../../api/projects.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { NumberField } from '../../../ui/fields/NumberField.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { FilterChip } from '../../../ui/layout/FilterChip.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { sourceLabelKey } from '../charts/chart-spec.ts'
import type { CockpitPlace } from '../data/views.ts'
import { metricSpecKey, resolveMetricSpec } from './batches.ts'
import {
  defaultMetricGroupBy,
  effectiveMetricViz,
  isGroupedMetricViz,
  isValidMetricGroupBy,
  METRIC_GROUP_BY_OPTIONS,
  metricStatusesFor,
  PROJECT_SCOPABLE_SOURCES,
} from './metric-spec.ts'
import { MetricView } from './MetricView.tsx'
import { figureStatusName } from './names.ts'
import { useFigure } from './useFigure.ts'

interface Props {
  value: MetricSpec
  /** The whole question, at each change. */
  onChange(spec: MetricSpec): void
  place: CockpitPlace
  lockProjectId: string | undefined
}

const vizKey = (viz: MetricViz) => `cockpit.viz.${viz}` as TextKey
export const groupKeyLabel = (key: GroupKey) => `cockpit.metric.group.${key}` as TextKey
const TARGETS = [5, 10, 25, 50]

/** Without the fields that are undefined: an absent one says "all". */
const clean = (spec: { [Key in keyof MetricSpec]: MetricSpec[Key] | undefined }) =>
  Object.fromEntries(Object.entries(spec).filter(([, value]) => value !== undefined)) as unknown as MetricSpec

export function withSource(spec: MetricSpec, source: MetricSource, isLocked: boolean): MetricSpec {
  const isGrouped = isGroupedMetricViz(effectiveMetricViz(spec))
  const groupBy = isGrouped && !isValidMetricGroupBy(source, spec.groupBy) ? defaultMetricGroupBy(source) : spec.groupBy
  const status = spec.filter?.status
  const isScopable = PROJECT_SCOPABLE_SOURCES.has(source)
  return clean({
    ...spec,
    source,
    groupBy,
    customFieldId: source === 'cards' ? spec.customFieldId : undefined,
    filter: status && metricStatusesFor(source).includes(status) ? spec.filter : undefined,
    scope: !isScopable && !isLocked && spec.scope?.level === 'project' ? undefined : spec.scope,
  })
}

export function withViz(spec: MetricSpec, viz: MetricViz, nameOf: (viz: MetricViz) => string): MetricSpec {
  const label = spec.label?.trim()
  const isOwnName = label && label !== nameOf(effectiveMetricViz(spec))
  const isGrouped = isGroupedMetricViz(viz)
  return clean({
    ...spec,
    viz,
    label: isOwnName ? spec.label : nameOf(viz),
    measure: isGrouped && spec.measure === 'percent' ? 'count' : spec.measure,
    groupBy: !isGrouped
      ? undefined
      : isValidMetricGroupBy(spec.source, spec.groupBy)
        ? spec.groupBy
        : defaultMetricGroupBy(spec.source),
    target: viz === 'progress' ? (spec.target ?? 10) : spec.target,
  })
}

function Group({ label, children }: { label: string; children: React.ReactNode }) {
  return (
    <div role="group" aria-label={label} className="grid gap-1.5">
      <span aria-hidden className="text-xs font-semibold text-muted">
        {label}
      </span>
      <div className="flex flex-wrap gap-1.5">{children}</div>
    </div>
  )
}

/** Puts a figure together: what to count, how to show it, and then the finer points. */
export function MetricBuilder({ value: spec, onChange, place, lockProjectId }: Props) {
  const t = useText()
  const { orgSlug, wsSlug } = place
  const viz = effectiveMetricViz(spec)
  const isGrouped = isGroupedMetricViz(viz)
  const level = lockProjectId ? 'project' : (spec.scope?.level ?? 'workspace')
  const canScope = Boolean(lockProjectId) || PROJECT_SCOPABLE_SOURCES.has(spec.source)
  const projects = useQuery({
    queryKey: ['workspace-projects', orgSlug, wsSlug],
    queryFn: () => listWorkspaceProjects(orgSlug, wsSlug),
    enabled: !lockProjectId,
  })
  const fields = useQuery({
    queryKey: ['custom-fields', orgSlug, wsSlug, lockProjectId],
    queryFn: () => listProjectCustomFields(orgSlug, wsSlug, lockProjectId!),
    enabled: Boolean(lockProjectId),
  })
  const preview = useFigure(place, ['metric', orgSlug, wsSlug, metricSpecKey(spec)], () =>
    resolveMetricSpec(orgSlug, wsSlug, spec),
  )
  const patch = (changes: { [Key in keyof MetricSpec]?: MetricSpec[Key] | undefined }) =>
    onChange(clean({ ...spec, ...changes }))
  const customFields = fields.data ?? []
  const known = projects.data ?? []
  const projectId = spec.scope?.projectId
  const error = projects.isError
    ? 'cockpit.metricBuilder.projectsLoadError'
    : fields.isError && 'cockpit.metricBuilder.customFieldsLoadError'

  return (
    <div className="grid gap-5">
      <div className="flex h-44 flex-col rounded-lg border border-line bg-surface p-4">
        <MetricView
          spec={spec}
          result={preview.data ?? undefined}
          phase={preview.isError ? 'error' : preview.isPending ? 'loading' : 'ready'}
          onRetry={() => void preview.refetch()}
        />
      </div>
      {error && (
        <Callout tone="error" role="alert">
          {t(error)}
        </Callout>
      )}
      <Group label={t('cockpit.metricBuilder.stepData')}>
        {METRIC_SOURCES.filter((source) => !lockProjectId || PROJECT_SCOPABLE_SOURCES.has(source)).map((source) => (
          <FilterChip
            key={source}
            isOn={spec.source === source}
            onChange={() => onChange(withSource(spec, source, Boolean(lockProjectId)))}
          >
            {t(sourceLabelKey(source))}
          </FilterChip>
        ))}
      </Group>
      <Group label={t('cockpit.metricBuilder.stepViz')}>
        {METRIC_VIZ.map((one) => (
          <FilterChip
            key={one}
            isOn={viz === one}
            onChange={() => onChange(withViz(spec, one, (other) => t(vizKey(other))))}
          >
            {t(vizKey(one))}
          </FilterChip>
        ))}
      </Group>
      <Input
        label={t('cockpit.metricBuilder.label')}
        value={spec.label ?? ''}
        maxLength={120}
        placeholder={t('cockpit.metricBuilder.labelPlaceholder')}
        onChange={({ target }) => patch({ label: target.value })}
      />
      {!isGrouped && (
        <Group label={t('cockpit.metricBuilder.measure')}>
          <FilterChip isOn={spec.measure !== 'percent'} onChange={() => patch({ measure: 'count' })}>
            {t('cockpit.metricBuilder.measureCount')}
          </FilterChip>
          <FilterChip
            isOn={spec.measure === 'percent'}
            onChange={() => patch({ measure: 'percent', groupBy: undefined, customFieldId: undefined, viz })}
          >
            {t('cockpit.metricBuilder.measurePercent')}
          </FilterChip>
        </Group>
      )}
      {!lockProjectId && (
        <Group label={t('cockpit.metricBuilder.scope')}>
          <FilterChip isOn={level === 'workspace'} onChange={() => patch({ scope: undefined })}>
            {t('cockpit.metricBuilder.scopeWorkspace')}
          </FilterChip>
          {canScope && (
            <FilterChip
              isOn={level === 'project'}
              onChange={() => {
                const first = projectId ?? known[0]?.id
                if (first) patch({ scope: { level: 'project', projectId: first } })
              }}
            >
              {t('cockpit.metricBuilder.scopeProject')}
            </FilterChip>
          )}
          <FilterChip isOn={level === 'org'} onChange={() => patch({ scope: { level: 'org' } })}>
            {t('cockpit.metricBuilder.scopeOrg')}
          </FilterChip>
        </Group>
      )}
      {!lockProjectId && level === 'project' && (
        <SelectField
          label={t('cockpit.metricBuilder.scopeProject')}
          value={projectId}
          placeholder={t(
            projects.isSuccess && projectId
              ? 'cockpit.metricBuilder.projectGone'
              : 'cockpit.metricBuilder.selectProject',
          )}
          options={known.map(({ id, name }) => ({ value: id, label: name }))}
          onChange={(id) => patch({ scope: { level: 'project', projectId: id } })}
        />
      )}
      <Group label={t('cockpit.metricBuilder.statusFilter')}>
        <FilterChip isOn={!spec.filter?.status} onChange={() => patch({ filter: undefined })}>
          {t('cockpit.metricBuilder.allStatuses')}
        </FilterChip>
        {metricStatusesFor(spec.source).map((status) => (
          <FilterChip key={status} isOn={spec.filter?.status === status} onChange={() => patch({ filter: { status } })}>
            {figureStatusName(status)}
          </FilterChip>
        ))}
      </Group>
      {isGrouped && (
        <Group label={t('cockpit.metricBuilder.groupBy')}>
          {METRIC_GROUP_BY_OPTIONS[spec.source].map((key) => (
            <FilterChip key={key} isOn={spec.groupBy === key} onChange={() => patch({ groupBy: key })}>
              {t(groupKeyLabel(key))}
            </FilterChip>
          ))}
          {spec.source === 'cards' && customFields.length > 0 && (
            <FilterChip
              isOn={spec.groupBy === 'customField'}
              onChange={() =>
                patch({ groupBy: 'customField', customFieldId: spec.customFieldId ?? customFields[0]!.id })
              }
            >
              {t(groupKeyLabel('customField'))}
            </FilterChip>
          )}
        </Group>
      )}
      {isGrouped && spec.groupBy === 'customField' && (
        <SelectField
          label={t(groupKeyLabel('customField'))}
          value={spec.customFieldId}
          options={customFields.map(({ id, name }) => ({ value: id, label: name }))}
          onChange={(customFieldId) => patch({ customFieldId })}
        />
      )}
      {viz === 'progress' && spec.measure !== 'percent' && (
        <>
          <NumberField
            label={t('cockpit.metricBuilder.target')}
            value={spec.target ?? null}
            min={1}
            isWhole
            mayBeEmpty
            onChange={(target) => patch({ target: target ?? undefined })}
          />
          <div className="-mt-3 flex gap-1.5">
            {TARGETS.map((target) => (
              <FilterChip key={target} isOn={spec.target === target} onChange={() => patch({ target })}>
                {target}
              </FilterChip>
            ))}
          </div>
        </>
      )}
    </div>
  )
}
