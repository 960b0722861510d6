import { Suspense, type ReactNode } from 'react'
import { useKnownPanelsOnly } from './frame/app-panel.ts'
import { FrameOverlays } from './frame/FrameOverlays.tsx'
import { useFramePlace } from './frame/frame-place.ts'
import { useSidebarState } from './frame/sidebar-state.ts'
import { FullScreenLoader } from './FullScreenLoader.tsx'
import { RouteErrorBoundary } from './ErrorBoundary.tsx'
import { InsideFrame } from './MainRegion.tsx'
import { Place } from './Place.tsx'
import { useLiveProjectList } from './projects/project-list.ts'
import { Sidebar } from './sidebar/Sidebar.tsx'
import { TopBar } from './top-bar/TopBar.tsx'

/** The frame of the desktop: sidebar, top bar and the screen. */
export function DesktopAppShell({ children }: { children: ReactNode }) {
  const place = useFramePlace()
  const sidebar = useSidebarState(place.pathname)
  useKnownPanelsOnly()
  useLiveProjectList()
  return (
    <div className="flex h-full">
      <Sidebar sidebar={sidebar} onCreateOpen={() => {}} />
      <div className="flex min-w-0 flex-1 flex-col" inert={sidebar.isDrawerOpen}>
        <TopBar place={place} onToggleSidebar={() => sidebar.setDrawer(!sidebar.isDrawerOpen)} />
        <main className="min-h-0 flex-1 overflow-auto">
          <Place name="banner" />
          <InsideFrame>
            <RouteErrorBoundary>
              <Suspense fallback={<FullScreenLoader />}>{children}</Suspense>
            </RouteErrorBoundary>
          </InsideFrame>
        </main>
      </div>
      <FrameOverlays place={place} />
    </div>
  )
}
