import { Construction } from 'lucide-react'
import { lazy, Suspense, type ComponentType } from 'react'
import type { ViewType } from '../../../api/scopes.ts'
import { useText } from '../../../core/i18n.ts'
import { isFilled, Slot } from '../../../shell/Slot.tsx'
import { PaneEmpty, PaneFailed } from '../../../ui/layout/PaneState.tsx'
import {
  useProjectData,
  useProjectOperations,
  useProjectPlace,
  useScopeData,
  type ProjectModule,
} from '../page-context.ts'
import type { ProjectSurroundings } from '../slots.ts'
import { BoardLoadingSkeleton } from './BoardLoadingSkeleton.tsx'

const BoardView = lazy(() => import('../views/board/BoardView.tsx'))
const CalendarView = lazy(() => import('../views/calendar/CalendarView.tsx'))
const ListView = lazy(() => import('../views/list/ListView.tsx'))
const StatsView = lazy(() => import('../views/stats/StatsView.tsx'))
const ProjectOverview = lazy(() => import('../overview/ProjectOverview.tsx'))

/** Says of a part that its feature is still to come. */
function NotBuilt({ name }: { name: string }) {
  const t = useText()
  return <PaneEmpty icon={<Construction aria-hidden />} title={name} description={t('notBuilt.body')} />
}

export const useProjectSurroundings = (): ProjectSurroundings => {
  const { orgSlug, wsSlug, projectId, project } = useProjectData()
  return { orgSlug, wsSlug, projectId, projectName: project.name }
}

const OWN_VIEWS: Partial<Record<ViewType, ComponentType>> = {
  board: BoardView,
  calendar: CalendarView,
  list: ListView,
  stats: StatsView,
}

function ScopeContent() {
  const t = useText()
  const { scope, view, viewType } = useProjectPlace()
  const { isLoading, error } = useScopeData()
  const { refresh } = useProjectOperations()
  const surroundings = useProjectSurroundings()
  if (error) return <PaneFailed title={t('project.scopeLoadError')} description={error} onRetry={refresh} />
  if (isLoading) return <BoardLoadingSkeleton />
  if (!scope || !view || !viewType) return null
  const place = { ...surroundings, scopeId: scope.id, view }
  if (viewType === 'stats' && isFilled('projectCockpit')) return <Slot name="projectCockpit" {...place} />
  const View = OWN_VIEWS[viewType]
  return View ? <View key={`${scope.id} ${view.id}`} /> : <NotBuilt name={view.name} />
}

const MODULES: Partial<Record<ProjectModule, ComponentType>> = { tasks: ScopeContent, overview: ProjectOverview }

/** What fills the page below its bars. */
export function ProjectContent() {
  const t = useText()
  const { module } = useProjectPlace()
  const Module = MODULES[module]
  return (
    <Suspense fallback={<BoardLoadingSkeleton />}>
      {Module ? <Module /> : <NotBuilt name={t(`workUnit.module.${module}`)} />}
    </Suspense>
  )
}
