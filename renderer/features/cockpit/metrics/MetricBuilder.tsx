import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import { METRIC_SOURCES, METRIC_VIZ, type MetricSpec } from '../../../api/cockpit-figures.ts'
import { listProjectCustomFields } from '../../../api/project-settings.ts'
import { listWorkspaceProjects } from '../../../api/projects.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { ChoiceCard } from '../../../ui/ChoiceCard.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { sourceLabelKey } from '../logic/chart-spec.ts'
import type { CockpitPlace } from '../data/views.ts'
import { METRIC_SOURCE_ICONS, METRIC_VIZ_ICONS } from './icons.ts'
import { withScope, withSource, withViz } from './metric-edits.ts'
import { effectiveMetricViz, isGroupedMetricViz, PROJECT_SCOPABLE_SOURCES } from './metric-spec.ts'
import { MetricPreview } from './MetricPreview.tsx'
import { MetricRefinements } from './MetricRefinements.tsx'
import { MetricStep } from './MetricStep.tsx'
import { metricVizLabel } from './names.ts'

interface Props {
  value: MetricSpec
  /** The whole question, at each change. */
  onChange(spec: MetricSpec): void
  place: CockpitPlace
  lockProjectId: string | undefined
}

/** Puts a figure together: what to count, how to show it, and then the finer points. */
export function MetricBuilder({ value: spec, onChange, place, lockProjectId }: Props) {
  const t = useText()
  const { orgSlug, wsSlug } = place
  const isLocked = lockProjectId !== undefined
  const viz = effectiveMetricViz(spec)
  const level = isLocked ? 'project' : (spec.scope?.level ?? 'workspace')
  const projects = useQuery({
    queryKey: ['workspace-projects', orgSlug, wsSlug],
    queryFn: () => listWorkspaceProjects(orgSlug, wsSlug),
    enabled: !isLocked,
  })
  const fields = useQuery({
    queryKey: ['custom-fields', orgSlug, wsSlug, lockProjectId],
    queryFn: () => listProjectCustomFields(orgSlug, wsSlug, lockProjectId!),
    enabled: isLocked,
  })
  const firstProject = projects.data?.[0]?.id
  const chooseProject = useEffectEvent(() => {
    if (firstProject && level === 'project' && !isLocked && !spec.scope?.projectId)
      onChange(withScope(spec, 'project', firstProject))
  })
  useEffect(() => chooseProject(), [firstProject])

  const missing = projects.isError && level === 'project' ? projects : fields.isError && fields
  return (
    <div className="@container">
      <div className="grid gap-6 @min-[820px]:grid-cols-[minmax(0,1fr)_22.5rem]">
        <div className="@min-[820px]:sticky @min-[820px]:top-0 @min-[820px]:order-last @min-[820px]:self-start">
          <MetricPreview spec={spec} level={level} place={place} />
        </div>
        <div className="@container grid content-start gap-6">
          {missing && (
            <RetryCallout onRetry={missing.refetch} isRetrying={missing.isFetching}>
              {t(
                missing === projects
                  ? 'cockpit.metricBuilder.projectsLoadError'
                  : 'cockpit.metricBuilder.customFieldsLoadError',
              )}
            </RetryCallout>
          )}
          <MetricStep
            number={1}
            title={t('cockpit.metricBuilder.stepData')}
            hint={t('cockpit.metricBuilder.stepDataDesc')}
          >
            <div className="grid grid-cols-2 gap-2">
              {METRIC_SOURCES.map((source) => {
                const Icon = METRIC_SOURCE_ICONS[source]
                const isOut = isLocked && !PROJECT_SCOPABLE_SOURCES.has(source)
                return (
                  <ChoiceCard
                    key={source}
                    icon={<Icon aria-hidden />}
                    title={t(sourceLabelKey(source))}
                    description={t(`cockpit.metricBuilder.sourceDesc.${source}` as TextKey)}
                    meta={t(
                      isOut
                        ? 'cockpit.metricBuilder.sourceProjectLocked'
                        : (`cockpit.metricBuilder.sourceMeta.${source}` as TextKey),
                    )}
                    isChosen={spec.source === source}
                    disabled={isOut}
                    onChoose={() => onChange(withSource(spec, source, isLocked))}
                  />
                )
              })}
            </div>
          </MetricStep>
          <MetricStep
            number={2}
            title={t('cockpit.metricBuilder.stepViz')}
            hint={t('cockpit.metricBuilder.stepVizDesc')}
          >
            <div className="grid grid-cols-2 gap-2 @min-[600px]:grid-cols-3">
              {METRIC_VIZ.map((one) => {
                const Icon = METRIC_VIZ_ICONS[one]
                return (
                  <ChoiceCard
                    key={one}
                    icon={<Icon aria-hidden />}
                    title={t(metricVizLabel(one))}
                    description={t(`cockpit.viz.desc.${one}` as TextKey)}
                    meta={t(
                      isGroupedMetricViz(one) ? 'cockpit.metricBuilder.groupedViz' : 'cockpit.metricBuilder.singleViz',
                    )}
                    isChosen={viz === one}
                    onChoose={() => onChange(withViz(spec, one, (other) => t(metricVizLabel(other))))}
                  />
                )
              })}
            </div>
          </MetricStep>
          <MetricStep
            number={3}
            title={t('cockpit.metricBuilder.stepRefine')}
            hint={t('cockpit.metricBuilder.stepRefineDesc')}
          >
            <div className="grid gap-5 @min-[600px]:grid-cols-2">
              <MetricRefinements
                spec={spec}
                onChange={onChange}
                level={level}
                isLocked={isLocked}
                projects={projects.data}
                customFields={fields.data ?? []}
              />
            </div>
          </MetricStep>
        </div>
      </div>
    </div>
  )
}
