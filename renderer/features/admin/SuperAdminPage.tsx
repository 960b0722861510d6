/*
 * Shows the administration to a signed-in super admin and sends anybody else to the start page.
 * The statistics are asked for above the tabs and handed to whichever body is open, so a change of
 * tab keeps the same load. Error boundary and loading rows stand inside the panel host: a tab that
 * fails or is still being fetched leaves the panels mounted.
 */
import { createElement, Suspense, type ComponentType } from 'react'
import { Navigate } from 'react-router'
import { getAdminStats } from '../../api/admin.ts'
import { useAdmin, type AdminTab } from '../../contexts/admin-tab.tsx'
import { useAuth } from '../../contexts/auth.tsx'
import type { Load } from '../../core/features.ts'
import { useText } from '../../core/i18n.ts'
import { lazyRoute } from '../../core/lazy-route.ts'
import { RouteErrorBoundary } from '../../shell/ErrorBoundary.tsx'
import { PanelHost } from '../../shell/panels/PanelHost.tsx'
import { useAdminLoad } from './data/use-admin-load.ts'
import { RowsLoading } from './kit/RowsLoading.tsx'
import { TAB_BODIES, type AdminTabProps } from './tabs.ts'

/**
 * One component per tab, kept for the life of the module. If `lazyRoute` ran again in each render,
 * React would see a new component type, unmount the open tab and lose its state.
 */
const bodies = new Map<AdminTab, ComponentType<AdminTabProps>>()
function bodyOf(tab: AdminTab) {
  const body = bodies.get(tab) ?? (lazyRoute(TAB_BODIES[tab] as Load) as ComponentType<AdminTabProps>)
  bodies.set(tab, body)
  return body
}

function Console() {
  const t = useText()
  const { adminTab } = useAdmin()
  const stats = useAdminLoad(['stats'], getAdminStats, 'api.admin.fetchStatsError')
  return (
    // The panels of all tabs: a tab opens them with `useOpenPanels`.
    <PanelHost parameter="adminPanels">
      <h1 className="sr-only">{t('admin.nav.administration')}</h1>
      <RouteErrorBoundary key={adminTab}>
        <Suspense fallback={<RowsLoading rows={6} />}>
          <div className="flex min-h-0 flex-1 animate-fade-in flex-col">
            {createElement(bodyOf(adminTab), { stats })}
          </div>
        </Suspense>
      </RouteErrorBoundary>
    </PanelHost>
  )
}

/** The administration of the platform: the sidebar has its tabs, this shows the one that is open. */
export default function SuperAdminPage() {
  const { user } = useAuth()
  return user?.isSuperAdmin ? <Console /> : <Navigate to="/" replace />
}
