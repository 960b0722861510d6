import { LayoutTemplate } from 'lucide-react'
import { lazy, type ComponentType } from 'react'
import type { ViewType } from '../../../api/scopes.ts'
import { useText } from '../../../core/i18n.ts'
import { isFilled, Slot } from '../../../shell/Slot.tsx'
import { Button } from '../../../ui/Button.tsx'
import { PaneEmpty, PaneFailed } from '../../../ui/layout/PaneState.tsx'
import { useProjectOperations, useProjectPlace, useScopeData, useScopeOperations } from '../page-context.ts'
import { BoardContent } from './BoardContent.tsx'
import { BoardLoadingSkeleton } from './BoardLoadingSkeleton.tsx'
import { NotBuilt, useProjectSurroundings } from './NotBuilt.tsx'

const OWN: Partial<Record<ViewType, ComponentType>> = {
  board: BoardContent,
  calendar: lazy(() => import('../views/calendar/CalendarView.tsx')),
  list: lazy(() => import('../views/list/ListView.tsx')),
  stats: lazy(() => import('../views/stats/ProjectStatsView.tsx')),
}
const BORROWED = { mindmap: 'projectMindmap', pipeline: 'projectPipeline', stats: 'projectCockpit' } as const

/** All its views are deleted. */
function NoView() {
  const t = useText()
  const { openPanel } = useProjectPlace()
  const { createView } = useScopeOperations()
  return (
    <PaneEmpty
      icon={<LayoutTemplate aria-hidden />}
      title={t('project.noView')}
      description={t('project.noViewDescription')}
      action={createView && <Button onClick={() => openPanel('createView')}>{t('project.addView')}</Button>}
    />
  )
}

/** The project has no board at all. */
function NoScope() {
  const t = useText()
  const { openPanel } = useProjectPlace()
  const { createScope } = useScopeOperations()
  return (
    <PaneEmpty
      icon={<LayoutTemplate aria-hidden />}
      title={t('overview.noViews')}
      action={createScope && <Button onClick={() => openPanel('createScope')}>{t('overview.newScope')}</Button>}
    />
  )
}

/** The open view of the open board. */
export function ScopeContent() {
  const t = useText()
  const { scope, view } = useProjectPlace()
  const { isLoading, error } = useScopeData()
  const { refresh } = useProjectOperations()
  const surroundings = useProjectSurroundings()
  if (error) return <PaneFailed title={t('project.scopeLoadError')} description={error} onRetry={refresh} />
  if (isLoading) return <BoardLoadingSkeleton />
  if (!scope) return <NoScope />
  if (!view) return <NoView />
  const slot = BORROWED[view.type as keyof typeof BORROWED]
  const place = { ...surroundings, scopeId: scope.id, view }
  if (slot && isFilled(slot)) return <Slot key={view.id} name={slot} fallback={<BoardLoadingSkeleton />} {...place} />
  const Own = OWN[view.type]
  return Own ? <Own key={`${scope.id} ${view.id}`} /> : <NotBuilt name={view.name} />
}
