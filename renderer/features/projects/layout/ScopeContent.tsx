import { Construction, LayoutTemplate } from 'lucide-react'
import { lazy, useEffect, type ComponentType } from 'react'
import type { ViewType } from '../../../api/scopes.ts'
import { useText } from '../../../core/i18n.ts'
import { loadOnce } from '../../../core/loaded.ts'
import { isFilled, preloadSlot, Slot } from '../../../shell/Slot.tsx'
import { Button } from '../../../ui/Button.tsx'
import { PaneEmpty, PaneFailed } from '../../../ui/layout/PaneState.tsx'
import {
  useProjectOperations,
  useProjectPlace,
  useProjectSurroundings,
  useScopeData,
  useScopeOperations,
} from '../page-context.ts'
import { BoardContent } from './BoardContent.tsx'
import { BoardLoadingSkeleton } from './BoardLoadingSkeleton.tsx'

const LOADERS = {
  calendar: loadOnce(() => import('../views/calendar/CalendarView.tsx')),
  list: loadOnce(() => import('../views/list/ListView.tsx')),
  stats: loadOnce(() => import('../views/stats/ProjectStatsView.tsx')),
}
const OWN: Partial<Record<ViewType, ComponentType>> = {
  board: BoardContent,
  calendar: lazy(LOADERS.calendar),
  list: lazy(LOADERS.list),
  stats: lazy(LOADERS.stats),
}
const BORROWED = { mindmap: 'projectMindmap', pipeline: 'projectPipeline', stats: 'projectCockpit' } as const

function preload(type: string) {
  const slot = BORROWED[type as keyof typeof BORROWED]
  // Whoever opens it is told if it fails.
  if (slot && isFilled(slot)) void preloadSlot(slot)
  else void LOADERS[type as keyof typeof LOADERS]?.().catch(() => {})
}

/** Loads the board's other views once the open one stands: React holds a view back that loads after the press. */
function usePreloadedViews(isReady: boolean) {
  const types = [...new Set(useProjectPlace().views.map(({ type }) => type))].join(' ')
  useEffect(() => {
    if (!isReady) return
    const pending = requestIdleCallback(() => types.split(' ').forEach(preload))
    return () => cancelIdleCallback(pending)
  }, [isReady, types])
}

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
  usePreloadedViews(!isLoading)
  if (error) return <PaneFailed title={t('project.scopeLoadError')} description={error} onRetry={refresh} />
  if (isLoading) return <BoardLoadingSkeleton />
  if (!scope) return <NoScope />
  if (!view) return <NoView />
  const slot = BORROWED[view.type as keyof typeof BORROWED]
  const place = { ...surroundings, scopeId: scope.id, view }
  if (slot && isFilled(slot)) return <Slot key={view.id} name={slot} fallback={<BoardLoadingSkeleton />} {...place} />
  const Own = OWN[view.type]
  if (Own) return <Own key={`${scope.id} ${view.id}`} />
  // A newer program has made it.
  return <PaneEmpty icon={<Construction aria-hidden />} title={view.name} description={t('notBuilt.body')} />
}
