/*
 * Lists the projects of a portfolio as links, with their overdue cards and, where a roadmap is
 * known, its progress. Projects and roadmaps come as separate lists, which the panel joins by
 * project id before it hands each pair to a ProjectRow. The totals above are summed from the same
 * projects that are listed, so both agree.
 */
import { FolderKanban, Plus } from 'lucide-react'
import { Link } from 'react-router'
import type { PortfolioEntry, ProjectPortfolio } from '../../../api/projects.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { formatPercent } from '../../../ui/format/number-format.ts'
import type { DashboardRoadmapEntry } from '../../cockpit/public.ts'
import { SlideFacts } from './SlideList.tsx'

interface RowProps {
  project: PortfolioEntry
  /**
   * Undefined when no roadmap has this project's id. The row then leaves out the bar instead of
   * showing 0%.
   */
  roadmap: DashboardRoadmapEntry | undefined
  wsBase: string
}

function ProjectRow({ project, roadmap, wsBase }: RowProps) {
  const t = useText()
  const { id, name, totalCards, overdueCount } = project
  // Rounded once, for both the bar's width and the text beside it: 66.6 gives 67 in both. A
  // roadmap without progress counts as 0 and does draw an empty bar.
  const percent = Math.round(roadmap?.progress?.globalProgress ?? 0)
  // The id is encoded because it becomes one segment of the path; a slash in it would otherwise
  // start another. The bar is hidden from screen readers, which get the percentage as text.
  return (
    <li>
      <Link
        to={`${wsBase}/projects/${encodeURIComponent(id)}`}
        className="grid gap-2 rounded-lg border border-line px-3 py-2.5 transition hover:border-line-strong hover:bg-hover"
      >
        <span className="flex items-center gap-2">
          <FolderKanban size={14} aria-hidden className="text-violet" />
          <span className="min-w-0 flex-1 truncate font-medium">{name}</span>
          {overdueCount > 0 && <Badge variant="error">{t('dashboard.hz.overdue', { count: overdueCount })}</Badge>}
          <span className="text-xs text-muted">{t('dashboard.hz.totalCards', { count: totalCards })}</span>
        </span>
        {roadmap && (
          <span className="flex items-center gap-2 text-xs text-muted tabular-nums">
            <span aria-hidden className="h-1 flex-1 overflow-hidden rounded-full bg-press">
              <i className="block h-full rounded-full bg-violet" style={{ width: `${percent}%` }} />
            </span>
            {formatPercent(percent)}
          </span>
        )}
      </Link>
    </li>
  )
}

interface Props {
  /**
   * Null is treated like a portfolio without projects: a count of 0 and the empty state.
   */
  portfolio: ProjectPortfolio | null
  roadmaps: readonly DashboardRoadmapEntry[]
  wsBase: string
  /**
   * Undefined leaves out the button for a new project.
   */
  onCreateProject: (() => void) | undefined
}

/** Every project, what is late in it, and how far its roadmap is. */
export function ProjectsPanel({ portfolio, roadmaps, wsBase, onCreateProject }: Props) {
  const t = useText()
  const projects = portfolio?.projects ?? []
  // Adds cards, not projects: counts of 2, 0 and 3 give 5. The starting value 0 keeps an empty
  // list from throwing.
  const overdue = projects.reduce((sum, { overdueCount }) => sum + overdueCount, 0)
  // If several roadmaps had the same project id, find would take the first. It searches the list
  // once for each project.
  return (
    <div className="grid gap-3">
      <SlideFacts>
        <span>{t('dashboard.hz.projectCount', { count: projects.length })}</span>
        {overdue > 0 && <Badge variant="error">{t('dashboard.hz.overdue', { count: overdue })}</Badge>}
        {onCreateProject && (
          <Button size="sm" variant="secondary" className="ml-auto" onClick={onCreateProject}>
            <Plus size={14} aria-hidden />
            {t('dashboard.newProject')}
          </Button>
        )}
      </SlideFacts>
      {projects.length === 0 ? (
        <PaneEmpty icon={<FolderKanban aria-hidden />} title={t('dashboard.noProjects')} />
      ) : (
        <ul className="grid gap-2">
          {projects.map((project) => (
            <ProjectRow
              key={project.id}
              project={project}
              roadmap={roadmaps.find(({ projectId }) => projectId === project.id)}
              wsBase={wsBase}
            />
          ))}
        </ul>
      )}
    </div>
  )
}
