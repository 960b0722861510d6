/*
 * Shows three sums over all projects (overdue, due soon, high priority) and below them a scrolling
 * list of project links. One table of fields and colours drives both the sums and the thin bars in
 * each row, so their order and colours match. The density limits how many rows there are, and the
 * widget's height decides whether the list is drawn at all.
 */
import { ChevronRight, FolderKanban } from 'lucide-react'
import { Link } from 'react-router'
import type { PortfolioEntry } from '../../../../api/projects.ts'
import { useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { Button } from '../../../../ui/Button.tsx'
import { useWidgetDensity, useWidgetHeight, type WidgetDensity } from '../../kit/density.tsx'
import { readWidgetLimit } from '../../kit/options.ts'
import { WidgetEmptyState } from '../../kit/states.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { Faint, HorizonSectionHeader, ROW } from './parts.tsx'

/**
 * An upper bound for each density, applied on top of the configured limit.
 */
const MOST: Record<WidgetDensity, number> = { xs: 2, sm: 3, md: 30, lg: 30 }
/** Below it not one row fits under the counts. */
const LIST_HEIGHT = 150
/**
 * Each entry holds the field to read, the key of its label, the text colour of the sum and the
 * fill of the bar. The const assertion keeps the field names literal, which lets them index a
 * project with type checking. The grids that use it have three fixed columns, so a fourth entry
 * would wrap onto a new line.
 */
const COUNTS = [
  ['overdueCount', 'dashboard.overdueLabel', 'text-rose', 'bg-rose'],
  ['dueSoonCount', 'dashboard.dueSoonLabel', 'text-amber', 'bg-amber'],
  ['highPriorityCount', 'dashboard.highPriority', 'text-violet', 'bg-violet'],
] as const

/**
 * One project as a link to its page. The id is encoded because it becomes a path segment, where a
 * slash would otherwise split it.
 */
function ProjectRow({ project, wsBase }: { project: PortfolioEntry; wsBase: string }) {
  const t = useText()
  const { id, name, totalCards, overdueCount } = project
  // Gives a bar's width as a share of the project's cards: 3 of 12 is 25%. The lower bound of 1
  // avoids dividing by zero in a project without cards, and the cap keeps the bar inside its
  // track.
  const share = (count: number) => `${Math.min(100, (count / Math.max(1, totalCards)) * 100)}%`
  return (
    <li>
      <Link to={`${wsBase}/projects/${encodeURIComponent(id)}`} className={ROW}>
        <span className="flex items-center gap-2">
          <span className="min-w-0 flex-1 truncate font-medium">{name}</span>
          {overdueCount > 0 && <Badge variant="error">{overdueCount}</Badge>}
          <Faint>{t('dashboard.hz.totalCards', { count: totalCards })}</Faint>
          <ChevronRight size={14} className="text-faint" aria-hidden />
        </span>
        <span aria-hidden className="grid grid-cols-3 gap-1">
          {COUNTS.map(([key, , , fill]) => (
            <span key={key} className="h-1 overflow-hidden rounded-full bg-press">
              <i className={`block h-full rounded-full ${fill}`} style={{ width: share(project[key]) }} />
            </span>
          ))}
        </span>
      </Link>
    </li>
  )
}

/** Which projects need attention. */
export default function ProjectsOverviewWidget({ data, actions, config }: CockpitWidgetProps) {
  const t = useText()
  const density = useWidgetDensity()
  const height = useWidgetHeight()
  // A portfolio that is missing looks the same as one without projects: both lead to the empty
  // state.
  const projects = data.portfolio?.projects ?? []
  const { createProject, openDashboardPanel } = actions
  if (!projects.length)
    return (
      <WidgetEmptyState
        icon={FolderKanban}
        title={t('dashboard.noProjects')}
        action={
          createProject && (
            <Button size="sm" onClick={createProject}>
              {t('dashboard.newProject')}
            </Button>
          )
        }
      />
    )
  // The smaller bound wins: a limit of 8 gives 3 rows at sm and 8 at md.
  const shown = Math.min(readWidgetLimit(config, 8), MOST[density])
  // A height of 0 still shows the list; it is left out only for a height from 1 up to just under
  // LIST_HEIGHT. The sums stay in either case.
  return (
    <>
      <HorizonSectionHeader
        icon={FolderKanban}
        hue="violet"
        label={t('dashboard.hz.projects')}
        count={`${projects.length}`}
        ariaLabel={t('dashboard.hz.openProjectsPanel')}
        onClick={openDashboardPanel && (() => openDashboardPanel('projects'))}
      />
      <dl className="mb-2 grid shrink-0 grid-cols-3 gap-2 text-center">
        {COUNTS.map(([key, label, look]) => {
          // Adds up all projects, not just the rows shown, so the sums can exceed what the list
          // accounts for. A sum of zero is drawn muted.
          const sum = projects.reduce((total, project) => total + project[key], 0)
          return (
            <div key={key} className="flex min-w-0 flex-col-reverse rounded-lg border border-line px-1 py-1.5">
              <dt className="truncate text-2xs text-muted">{t(label)}</dt>
              <dd className={`font-figure text-lg leading-6 font-bold tabular-nums ${sum ? look : 'text-muted'}`}>
                {sum}
              </dd>
            </div>
          )
        })}
      </dl>
      {(height === 0 || height >= LIST_HEIGHT) && (
        <div
          role="region"
          aria-label={t('dashboard.hz.projects')}
          // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- the keyboard scrolls what has the focus
          tabIndex={0}
          className="relative min-h-0 flex-1 overflow-y-auto"
        >
          <ul className="grid gap-2">
            {projects.slice(0, shown).map((project) => (
              <ProjectRow key={project.id} project={project} wsBase={data.wsBase} />
            ))}
          </ul>
        </div>
      )}
    </>
  )
}
