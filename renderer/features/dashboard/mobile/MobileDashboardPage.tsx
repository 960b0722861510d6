/*
 * Draws the home of a workspace on a phone as one scrolling column around the cockpit board.
 * Views, dashboard data and live activity come from hooks and meet here: room activity refreshes
 * the data, view news goes to the views hook, and the data is reshaped for the widgets on each
 * render. Widget actions are assembled from the phone's own set, the creation dialogs and the
 * person's permissions. Creating and importing a project are two dialogs that take turns, driven
 * by one piece of state.
 */
import { useEffect, useState } from 'react'
import { useNavigate } from 'react-router'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useWorkspaceSlugs } from '../../../contexts/org-workspace.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useText } from '../../../core/i18n.ts'
import { trackEvent } from '../../../core/telemetry.ts'
import { usePullToRefresh } from '../../../shell/mobile/pull-to-refresh.ts'
import { isCase } from '../../../shell/projects/project-links.ts'
import { Slot } from '../../../shell/Slot.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { ScrollArea } from '../../../ui/layout/ScrollArea.tsx'
import { CockpitBoard, useCockpitRoom, useCockpitViews } from '../../cockpit/public.ts'
import { CreatePilotageItemModal } from '../create/CreatePilotageItemModal.tsx'
import { useCreation } from '../create/useCreation.ts'
import { useDashboardData } from '../data/dashboard-data.ts'
import { useSteadyActions } from '../data/steady-actions.ts'
import { widgetDataOf } from '../data/widget-data.ts'
import { ImportProjectModal } from '../import/ImportProjectModal.tsx'
import { useMobileActions } from './actions.ts'

function MobileDashboard({ orgSlug, wsSlug }: { orgSlug: string; wsSlug: string }) {
  const t = useText()
  const navigate = useNavigate()
  const { can } = usePermissions()
  const { addNotification } = useNotifications()
  const place = { orgSlug, wsSlug }
  const [editing, setEditing] = useState(false)
  // Which project dialog is open. One value for both means they can't be open together: choosing
  // import inside the creation dialog replaces 'created' with 'imported', and null closes either.
  const [project, setProject] = useState<'created' | 'imported' | null>(null)
  // Held here and not in the import dialog, which is unmounted on close, so that what was written
  // is still there when it opens again.
  const [importText, setImportText] = useState('')
  const views = useCockpitViews(place)
  const home = useDashboardData(orgSlug, wsSlug)
  const creation = useCreation(orgSlug, wsSlug, home.refresh)
  const room = useCockpitRoom(null, { onActivity: home.refresh, onView: views.hear })
  // Later spreads win. Creation's actions override the phone's of the same name, and without the
  // permission createProject ends up undefined, whatever came before. That last spread must stay
  // last, or the action would be offered again.
  const actions = useSteadyActions({
    ...useMobileActions(place, home, () => setProject('created')),
    ...creation.actions,
    ...(!can('project.create') && { createProject: undefined }),
  })
  // The empty list ties the event to mounting, so refreshes and view changes don't count as new
  // visits. Another workspace does count, because its key mounts the component anew.
  useEffect(() => trackEvent('cockpit_landing_view', { surface: 'mobile' }), [])
  usePullToRefresh(home.reload)

  const { cockpit, tier1Error, reload } = home
  const { activeView } = views
  // The order of the cases matters. A load error fills the pane only while there is no cockpit
  // data, so a failed refresh leaves the board standing. An active view is drawn even while views
  // are loading. Failure, refusal and emptiness of the views are looked at only once there is data
  // but no view to show.
  return (
    <ScrollArea place={`phone ${activeView?.id ?? ''}`} label={t('sidebar.cockpit')} className="h-full">
      <div className="mx-auto flex min-h-full max-w-140 flex-col px-3 pb-4">
        <h1 className="sr-only">{t('sidebar.cockpit')}</h1>
        {!cockpit && tier1Error ? (
          <PaneFailed description={tier1Error} onRetry={reload} />
        ) : !cockpit || (!activeView && views.isLoading) ? (
          <PaneLoading />
        ) : activeView ? (
          <CockpitBoard
            place={place}
            views={views}
            activeView={activeView}
            room={room}
            editing={editing}
            setEditing={setEditing}
            data={widgetDataOf(place, home, cockpit.recentEvents)}
            actions={actions}
          />
        ) : views.isFailed ? (
          <PaneFailed onRetry={views.reload} />
        ) : views.isRefused ? (
          <PaneFailed description={t('api.error.forbidden')} />
        ) : (
          <PaneEmpty title={t('cockpit.emptyView.title')} description={t('cockpit.emptyView.description')} />
        )}
      </div>
      <CreatePilotageItemModal {...creation.dialog} />
      {project === 'created' && (
        <Slot
          name="createProject"
          isOpen
          onClose={() => setProject(null)}
          orgSlug={orgSlug}
          wsSlug={wsSlug}
          initialKind="project"
          onCreated={(created) => {
            addNotification({
              type: 'success',
              message: t(isCase(created) ? 'dashboard.caseCreated' : 'dashboard.projectCreated'),
            })
            // The id is encoded because it becomes one segment of the path: a slash in it would
            // otherwise lead to another route.
            void navigate(`/o/${orgSlug}/w/${wsSlug}/projects/${encodeURIComponent(created.id)}`)
          }}
          onImport={() => setProject('imported')}
        />
      )}
      {project === 'imported' && (
        <ImportProjectModal
          isOpen
          orgSlug={orgSlug}
          wsSlug={wsSlug}
          written={importText}
          onWrite={setImportText}
          onClose={() => setProject(null)}
        />
      )}
    </ScrollArea>
  )
}

/** The home of a workspace on a phone: the same views in one column, and pages in place of panels. */
export default function MobileDashboardPage() {
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  // The key makes a change of workspace a fresh mount, so edit mode, an open dialog and
  // half-written import text don't carry over from one workspace to the next.
  return <MobileDashboard key={`${orgSlug}/${wsSlug}`} orgSlug={orgSlug} wsSlug={wsSlug} />
}
