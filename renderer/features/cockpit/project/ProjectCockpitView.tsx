import { useEffect, useEffectEvent } from 'react'
import type { ScopeView } from '../../../api/scopes.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { ScrollArea } from '../../../ui/layout/ScrollArea.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { useArranging } from '../../projects/public.ts'
import { CockpitBoard } from '../board/CockpitBoard.tsx'
import { useCockpitRoom } from '../data/room.ts'
import { useCockpitViews } from '../data/views.ts'
import { useBoundView } from './bound-view.ts'
import { useProjectCockpitActions } from './project-actions.ts'
import { useProjectCockpitData } from './project-data.ts'

interface Props {
  orgSlug: string
  wsSlug: string
  projectId: string
  projectName: string
  view: ScopeView
}

/** The figures of a project, as the people who work on it arrange them. */
export default function ProjectCockpitView({ view, projectName, ...place }: Props) {
  const t = useText()
  const { isArranging, arrange } = useArranging(view.id)
  const stop = useEffectEvent(() => arrange(false))
  useEffect(() => () => stop(), [])
  const views = useCockpitViews(place)
  const { data, isFailed, refresh, reload } = useProjectCockpitData({ ...place, projectName })
  const actions = useProjectCockpitActions(place, data.dashboard, refresh)
  const room = useCockpitRoom(place.projectId, { onActivity: refresh, onView: views.hear })
  const bound = useBoundView(view, views)
  if (!bound) {
    if (views.isFailed) return <PaneFailed onRetry={() => void views.reload()} />
    if (views.isLoading) return <PaneLoading label={view.name} />
    if (views.isRefused) return <PaneFailed description={t('api.error.forbidden')} />
    return <PaneEmpty title={t('cockpit.emptyView.title')} />
  }
  return (
    <ScrollArea
      place={`cockpit ${view.id}`}
      label={view.name}
      className={`h-full px-4 pb-4 ${isArranging ? '' : 'pt-4'}`}
    >
      {isFailed && data.dashboardUnavailable && (
        <Callout
          tone="error"
          role="alert"
          action={
            <Button size="sm" variant="secondary" onClick={() => void reload()}>
              {t('common.retry')}
            </Button>
          }
        >
          {t('api.pilotage.loadDashboardFailed')}
        </Callout>
      )}
      <CockpitBoard
        place={place}
        views={views}
        activeView={bound}
        room={room}
        editing={isArranging}
        setEditing={arrange}
        data={data}
        actions={actions}
        lockProjectId={place.projectId}
      />
    </ScrollArea>
  )
}
