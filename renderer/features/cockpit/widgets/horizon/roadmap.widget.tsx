/*
 * Lists each project's roadmap with its current phase, accepted percentage and a drawing of its
 * progress. The rows get everything they show from summarizeRoadmap and only choose how to present
 * it. The header leads nowhere, as it is given no click handler; each row links to the roadmap
 * view of its project.
 */
import { Map as MapIcon } from 'lucide-react'
import { Link } from 'react-router'
import { useText } from '../../../../core/i18n.ts'
import { formatPercent } from '../../../../ui/format/number-format.ts'
import { ProgressBar } from '../../../../ui/ProgressBar.tsx'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { FitToHeightList } from '../../kit/FitToHeightList.tsx'
import { readWidgetLimit } from '../../kit/options.ts'
import { WidgetEmptyState } from '../../kit/states.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import type { DashboardRoadmapEntry } from '../../widget-data.ts'
import { Faint, HorizonSectionHeader, RoadmapPhaseSteps, ROW, SkeletonRows } from './parts.tsx'
import { summarizeRoadmap } from './roadmap-summary.ts'

/**
 * One project's row. Its phase steps are hidden from screen readers, so the phase name and the
 * percentage carry the same news in words.
 */
function RoadmapRow({ entry, wsBase }: { entry: DashboardRoadmapEntry; wsBase: string }) {
  const t = useText()
  // The smallest density leaves out the breakdown of cards at the foot of the row.
  const isXs = isXsDensity(useWidgetDensity())
  const { phases, states, currentIndex, accepted, counts, coverage } = summarizeRoadmap(entry)
  // An index of -1 finds no phase, so the name is undefined and the row says that there are no
  // links. An index of 0 or more that still finds no name gives the other text, about a missing
  // roadmap.
  const phase = phases[currentIndex]?.name
  // Steps need at least two phases to say anything, so a roadmap with one or none gets a plain
  // bar. There a missing percentage draws as an empty bar, while the figure above shows a dash for
  // null, which keeps it apart from a real 0%.
  return (
    <li>
      <Link to={`${wsBase}/projects/${encodeURIComponent(entry.projectId)}?view=roadmap`} className={ROW}>
        <span className="flex items-start gap-3">
          <span className="grid min-w-0 flex-1">
            <span className="truncate font-medium">{entry.projectName}</span>
            <span className="truncate text-2xs tracking-[0.04em] text-muted uppercase">
              {phase ?? t(currentIndex < 0 ? 'dashboard.hz.roadmapNoLinks' : 'dashboard.hz.noRoadmap')}
            </span>
          </span>
          <span className="grid justify-items-end">
            <span className="font-figure text-md font-bold tabular-nums">
              {accepted === null ? '—' : formatPercent(accepted)}
            </span>
            <Faint>{t('dashboard.hz.roadmapAccepted')}</Faint>
          </span>
        </span>
        {phases.length > 1 ? (
          <RoadmapPhaseSteps states={states} />
        ) : (
          <ProgressBar done={Math.min(100, accepted ?? 0)} total={100} showCount={false} fillClassName="bg-blue" />
        )}
        {!isXs && counts && coverage && (
          <Faint>
            {t('dashboard.hz.roadmapBreakdown', {
              delivered: counts.delivered,
              inProgress: counts.inProgress,
              open: counts.open,
              linked: coverage.linkedCards,
              total: coverage.totalCards,
            })}
          </Faint>
        )}
      </Link>
    </li>
  )
}

/** How far the roadmap of each project is. */
export default function RoadmapWidget({ data, config }: CockpitWidgetProps) {
  const t = useText()
  const { roadmaps = [], tier2Loading, wsBase } = data
  // Loading rows appear only while there is nothing to show; roadmaps already there stay in place.
  if (!roadmaps.length)
    return tier2Loading ? (
      <SkeletonRows height="h-16" />
    ) : (
      <WidgetEmptyState icon={MapIcon} title={t('dashboard.hz.noRoadmapHint')} />
    )
  // The limit cuts the list first, and FitToHeightList then works with the rows that are left.
  return (
    <>
      <HorizonSectionHeader icon={MapIcon} label={t('dashboard.hz.roadmap')} />
      <FitToHeightList as="ul" className="grid gap-2">
        {roadmaps.slice(0, readWidgetLimit(config, 5)).map((entry) => (
          <RoadmapRow key={entry.projectId} entry={entry} wsBase={wsBase} />
        ))}
      </FitToHeightList>
    </>
  )
}
